#!/usr/bin/env bash
# Refuses names in the tests that no node can have, such as that of a base class: the check that it is not visible could
# never fail. Nodes get their names from the layouts' tags and texts, and from the classes that the program creates.
cd "$(dirname "$(readlink -f "$0")")/.."
{
  find content/layouts -name '*.xml' -printf '%f\n' | sed 's/\.xml$//'
  grep -rhoE '[A-Za-z]\w*' content/layouts
  grep -rhoE '\b(Add|Make|MakeScreen)<\w+>' engine game | sed 's/.*<//; s/>//'
  grep -rhoE '\bAdd\("\w+"' tests | sed 's/.*("//; s/"//'  # layouts of single tests
} | sort -u |
  awk '
    FNR == NR { known[$0] = 1; next }
    {
      match($0, /:[0-9]+:/)  # FILE:LINE:Sees("Popup.list[0].button"
      place = substr($0, 1, RSTART + RLENGTH - 2)
      split($0, text, "\"")
      count = split(text[2], name, ".")
      for (i = 1; i <= count; ++i) {
        sub(/\[[0-9]*\]$/, "", name[i])
        if (name[i] !~ /^[A-Za-z][A-Za-z0-9_]*$/ || name[i] in known) continue
        print place ": no node can have the name " name[i] "."
        failed = 1
      }
    }
    END { exit failed }' - <(
    grep -rnoE --include='*.cpp' --include='*.h' \
      '\b(Sees|WaitGone)\("[^"]+"|"[A-Za-z]\w*(Popup|View|Button)(\[[0-9]+\])?(\.[^"]*)?"' tests
    grep -rnoE '^gone \S+' tests/tours | sed 's/gone \(.*\)/"\1"/'
  )
