#!/bin/bash
# Runs the compiler by way of its cache. Whatever names this folder is named from the build's own folder, two below, so
# that a second work tree says the same words and finds everything compiled, precompiled headers too.
top=${0%/tools/*}
PWD=/proc/self/cwd ccache "${@//"$top"/../..}" || exit
# Ninja, which reads there what a source depends on, would take /proc/self/cwd/../.. for /proc.
[[ "$*" =~ " -MF "([^ ]+) ]] && sed -i 's,/proc/self/cwd/,,g' "${BASH_REMATCH[1]}"
