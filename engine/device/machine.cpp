#include "engine/device/machine.h"

#include <sys/sysinfo.h>
#include <sys/utsname.h>

#include "engine/base/files.h"
#include "engine/base/format.h"

namespace {

// The value of a name in "name : value" lines.
std::string ValueIn(const std::string& text, std::string_view name) {
  for (const std::string& line : Split(text, '\n')) {
    const std::size_t colon = line.find(": ");
    if (line.starts_with(name) && colon != line.npos) return line.substr(colon + 2);
  }
  return "";
}

std::string FirstLine(const std::filesystem::path& file) {
  const auto lines = Split(ReadFile(file).value_or(""), '\n');
  return lines.empty() ? "" : lines.front();
}

}  // namespace

Machine ThisMachine() {
  utsname name{};
  uname(&name);
  struct sysinfo memory{};
  sysinfo(&memory);
  const std::string model = FirstLine("/sys/class/dmi/id/product_name");
  return {.System = name.sysname,
          .Version = name.release,
          .Model = model.empty() ? name.machine : model,
          .Processor = ValueIn(ReadFile("/proc/cpuinfo").value_or(""), "model name"),
          .MemoryMegabytes = int(std::uint64_t(memory.totalram) * memory.mem_unit / 1024 / 1024)};
}
