#!/bin/bash
# Runs the compiler by way of its cache. Whatever names this folder is named from the build's own folder, two below, so
# that a second work tree says the same words and finds everything compiled, precompiled headers too.
top=${0%/tools/*}
PWD=/proc/self/cwd exec ccache "${@//"$top"/../..}"
