#!/usr/bin/env bash
# tests/client.sh PROGRAM: starts the client as a user would, rightly and wrongly.
set -uo pipefail
export ASAN_OPTIONS=${ASAN_OPTIONS-}:exitcode=99  # The sanitizers' usual 1 is also the client's.
client=$1
home=$(mktemp -d)
trap 'rm -rf "$home"' EXIT
failed=0

# expect EXIT_CODE TEXT ARGUMENT...
expect() {
  local output
  output=$("$client" --offscreen --home "$home" "${@:3}" 2>&1)
  [[ $? == "$1" && $output == *"$2"* ]] && return
  printf 'FAILED: %s should end with %s and say "%s", but says:\n%s\n' "${*:3}" "$1" "$2" "$output"
  failed=1
}

expect 0 '' --frames 3 --size 320x180 --picture "$home/frame.png"
[[ $(head -c 4 "$home/frame.png" | tail -c 3) == PNG ]] || { echo "FAILED: no picture"; failed=1; }

expect 0 'Appending scheduled window TankOffer' --gallery --frames 120 --size 320x180
grep ^error < <("$client" --offscreen --home "$home" --gallery --frames 5 --size 320x180 2>&1) && failed=1
player=5f0c1d2e-3a4b-4c5d-8e6f-708192a3b4c5
expect 0 '' --player $player --frames 180 --size 320x180
grep -q $player "$home/players.json" || { echo "FAILED: --player did not sign in"; failed=1; }
expect 0 '' --player veteran --frames 180 --size 320x180
grep -q Veteran "$home/players.json" || { echo "FAILED: the veteran did not sign in"; failed=1; }

# The same road to a server in another process, over TLS. Its program is built beside the client.
mkdir "$home/server"
coproc server { exec "${client%/*}/local_server" --home "$home/server" --tls; }
serverPid=$!
read -r _ _ address _ <&"${server[0]}"
expect 0 '' --server "${address%,}" --pin "$home/server/certificate.pem" --player $player \
  --frames 180 --size 320x180
# The login id of the local server goes to no other server.
stored=7a0c1d2e-3a4b-4c5d-8e6f-708192a3b4c5
echo "{\"unityplugin.keychain\": \"$stored\", \"unityplugin.keychain.${address%,}\": \"$player\"}" >"$home/settings.json"
expect 0 '' --server "${address%,}" --pin "$home/server/certificate.pem" --frames 180 --size 320x180
! grep -q $stored "$home/server/players.json" || { echo "FAILED: --server got the local id"; failed=1; }
kill $serverPid && wait $serverPid
grep -q $player "$home/server/players.json" || { echo "FAILED: --server did not sign in"; failed=1; }

# A server that cannot save refuses its players, and says why. The limit on the size of its files
# stands in for a full disk.
mkdir "$home/full"
coproc full { ulimit -f 4; exec "${client%/*}/local_server" --home "$home/full" 2>"$home/full.log"; }
fullPid=$!
read -r _ _ address _ <&"${full[0]}"
expect 0 '' --server "${address%,}" --player $player --frames 180 --size 320x180
kill $fullPid; wait $fullPid
[[ $? == 1 ]] || { echo "FAILED: a server with something unsaved ended as if all was well"; failed=1; }
grep -q 'Cannot write .*File too large' "$home/full.log" || { echo "FAILED: it did not say why:"; cat "$home/full.log"; failed=1; }

# await TEXT: until the room has said it, or has ended, which it does after a minute alone.
await() {
  until grep -q "$1" "$home/room.log"; do
    kill -0 $room 2>/dev/null || { echo "FAILED: the room never said \"$1\":"; cat "$home/room.log"; failed=1; return 1; }
    sleep 0.2
  done
}
: >"$home/room.log"
"$(dirname "$client")/room_server" ConquestSaltpan 0 "$home/players.json" &>>"$home/room.log" &
room=$!
if await 'is expected at'; then
  address=$(grep -m1 -o '127.0.0.1:[0-9]*' "$home/room.log")
  "$client" --offscreen --home "$home" --size 160x90 --player $player --room "$address" &
  guest=$!
  await 'Added player for new client'
  kill -KILL $guest $room
  wait
fi 2>/dev/null

expect 0 '--picture FILE' --help
expect 2 '"--fames"' --fames 3
expect 2 '--frames needs' --frames 0
expect 2 '--player needs' --player --frames 1
expect 2 '"localhost:70000"' --server localhost:70000
expect 2 '--pin needs --server' --pin key.pem
expect 2 '--lesson needs "arena"' --lesson village
expect 1 'no mode Chess' --frames 1 --battle Chess
expect 1 '--player needs a user id' --frames 1 --player somebody
expect 1 "--pin: $home/frame.png" --frames 1 --server localhost:1 --pin "$home/frame.png"
expect 1 "$home/frame.png" --frames 1 --home "$home/frame.png"
expect 1 "$home/nowhere/frame.png" --frames 1 --picture "$home/nowhere/frame.png"
exit $failed
