#include <gtest/gtest.h>

#include <cstdlib>
#include <thread>

#include "engine/base/files.h"
#include "engine/device/device.h"
#include "engine/scene/app.h"
#include "tests/folder.h"

// A program of the test stands in for the desktop's, and writes down what it was asked to open.
TEST(Browser, OpensWebPagesAndNothingElse) {
  Folder folder;
  const auto opened = folder.Path / "opened";
  const auto program = folder.Path / "xdg-open";
  WriteFile(program, "#!/bin/sh\nprintf '%s|' \"$@\" >" + opened.string() + ".new && mv " + opened.string() + ".new " +
                         opened.string() + "\n");
  std::filesystem::permissions(program, std::filesystem::perms::owner_all);
  const std::string path = std::getenv("PATH");
  setenv("PATH", (folder.Path.string() + ":" + path).c_str(), 1);

  App app({.Windowed = true, .Draws = false});
  App::Scope scope(app);
  Browser browser;
  for (const char* url : {"", "file:///etc/passwd", "--help", "market://x", "javascript:alert(1)"}) {
    EXPECT_FALSE(browser.Open(url)) << url;
  }
  EXPECT_TRUE(browser.Open("https://example.com/?a=1&b=火 `x`"));
  for (int i = 0; i < 500 && !std::filesystem::exists(opened); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  setenv("PATH", path.c_str(), 1);
  EXPECT_EQ(ReadFile(opened), "https://example.com/?a=1&b=%E7%81%AB%20%60x%60|");
}
