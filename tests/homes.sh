#!/usr/bin/env bash
# tests/homes.sh PROGRAM: starts the client on homes in every bad state. The player must keep the
# account and the progress, or be told why the game doesn't start or can't save.
set -uo pipefail
export ASAN_OPTIONS=${ASAN_OPTIONS-}:exitcode=99  # The sanitizers' usual 1 is also the client's.

# File permissions don't bind root, unless it gives up the capabilities that override them.
if [[ $EUID == 0 && ! -v bound ]]; then
  bound=1 exec setpriv --bounding-set=-dac_override,-dac_read_search --inh-caps=-all "$0" "$@"
fi

client=$1
root=$(mktemp -d)
trap 'chmod -R u+rwx "$root"; rm -rf "$root"' EXIT
id=5f0c1d2e-3a4b-4c5d-8e6f-708192a3b4c5 guest=0a0c1d2e-3a4b-4c5d-8e6f-708192a3b4c5
none=00000000-0000-0000-0000-000000000000
failed=0

fail() { echo "FAILED: $*"; failed=1; }
game=("$client" --offscreen --size 160x90)
# A short run is enough to open and close the home; a long one signs in.
play() { "${game[@]}" --home "$home" --frames 2 "$@"; }
sign_in() { play --frames 120 "$@"; }

# The good home: a player who has signed in, and has a name that no new player gets.
home=$root/good
mkdir "$home"
echo "{\"unityplugin.keychain\": \"$id\"}" >"$home/settings.json"
sign_in
sed -i '0,/^    "name": "[^"]*"/s//    "name": "Ada"/' "$home"/players.json*
grep -q Ada "$home/players.json" || { echo "FAILED: the player did not sign in"; exit 1; }

# check NAME EXIT_CODE TEXT KEPT COMMANDS: runs the commands in a copy of the good home. With KEPT
# "kept", the files and their spare copies must hold the id and the progress afterwards.
check() {
  local home=$root/$1 output
  cp -a "$root/good" "$home"
  output=$(cd "$home" && eval "$5" 2>&1)
  [[ $? == "$2" && $output == *"$3"* ]] || fail "$1 should end with $2 and say \"$3\", but says: $output"
  [[ $output != *$id* ]] || fail "$1 has printed the login id"
  chmod -R u+rwX "$home"
  [[ $4 == kept ]] || return
  for copy in .json .json.spare; do
    grep -q "keychain\": \"$id" "$home/settings$copy" || fail "$1 has lost the id in settings$copy"
    grep -q Ada "$home/players$copy" || fail "$1 has lost the progress in players$copy"
  done
}
damage() { for file; do echo rubbish >"$file"; done; }
# Runs a command while another game has the home, and then kills that game.
beside_a_game() {
  touch 'players.json.unfinished-a1B2c3'
  "${game[@]}" --home "$home" &>/dev/null &
  while [[ -e players.json.unfinished-a1B2c3 ]] && kill -0 $!; do sleep 0.05; done
  "$@"
  local code=$?
  kill -KILL $! && wait
  return $code
}

spare='Its spare copy takes its place'
check damaged-game        0 "$spare" kept 'damage players.json; play && grep -q rubbish players.json.damaged'
check damaged-settings    0 "$spare" kept 'damage settings.json; play'
check damaged-twice       0 "$spare" kept 'echo first >players.json.damaged; damage players.json; play && grep -q first players.json.damaged'
check damaged-spares      0 ''       kept 'damage ./*.spare; play'
check damaged-both        0 'no good spare' lost 'damage players.json*; play'
check cut-off             0 "$spare" kept 'truncate -s 40 ./*.json; play'
check emptied             0 "$spare" kept 'truncate -s 0 ./*.json; play'
check deleted             0 ''       kept 'rm ./*.json; play'
check no-id               0 ''       lost 'sed -i "s/$id/$none/; 1a \"kept\": 7," settings.json*; play && grep -q kept settings.json && ! compgen -G "*.damaged"'
check malformed-id        0 "$spare" kept 'sed -i s/$id/${id:1}/ settings.json; play'
check unreadable-settings 1 'settings.json: Permission denied' kept 'chmod 0 settings.json; play'
check unreadable-game     1 'players.json: Permission denied'  kept 'chmod 0 players.json; play'
check unreadable-spare    1 'spare: Permission denied' lost 'damage players.json; chmod 0 players.json.spare; play'
check unreadable-home     1 'Cannot open the folder' kept 'chmod 0 .; play'
check read-only           1 'progress is not saved' kept 'chmod -R a-w .; sign_in --player $guest'
check full                1 'progress is not saved' kept 'ulimit -f 4; sign_in --player $guest'
check in-use              1 'is in use' kept 'beside_a_game play'
check after-a-kill        0 ''       kept 'beside_a_game true; play'
check leftovers           0 ''       kept 'mkdir -p cache/a; touch {.,cache/a}/b.unfinished-a1B2c3; play && ! find . | grep unfinished'
check guest               0 ''       kept 'sign_in --player $guest && grep -q $guest players.json'
check full-log            0 ''       kept 'damage players.json; play 2>/dev/full'
! compgen -G "$root/unreadable-*/*.damaged*" || fail 'an unreadable file was moved'
exit $failed
