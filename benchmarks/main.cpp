#include <benchmark/benchmark.h>

#include "engine/base/log.h"

int main(int count, char** arguments) {
  Log::SetLevel(Log::Level::Warning);  // so that the results are not mixed with log lines
  benchmark::Initialize(&count, arguments);
  if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 1;
  benchmark::RunSpecifiedBenchmarks();
}
