#!/bin/bash
# Runs the compiler through ccache. Paths inside this folder are written relative to the build folder, two levels below,
# so that other work trees find the same results in the cache, including precompiled headers.
top=${0%/tools/*}
PWD=/proc/self/cwd ccache "${@//"$top"/../..}" || exit
# Ninja reads dependencies from this file, and would take /proc/self/cwd/../.. for /proc.
[[ "$*" =~ " -MF "([^ ]+) ]] && sed -i 's,/proc/self/cwd/,,g' "${BASH_REMATCH[1]}"
