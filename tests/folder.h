// A temporary folder for one test, deleted at its end.
#pragma once
#include <unistd.h>

#include <filesystem>
#include <string>

struct Folder {
  Folder() {
    std::string name = (std::filesystem::temp_directory_path() / "test-XXXXXX").string();
    Path = mkdtemp(name.data());
  }
  ~Folder() { std::filesystem::remove_all(Path); }
  std::filesystem::path Path;
};
