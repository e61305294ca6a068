#include <benchmark/benchmark.h>

#include "engine/base/log.h"

int main(int count, char** arguments) {
  Log::SetLevel(Log::Level::Warning);  // the numbers stay together
  benchmark::Initialize(&count, arguments);
  if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 1;
  benchmark::RunSpecifiedBenchmarks();
}
