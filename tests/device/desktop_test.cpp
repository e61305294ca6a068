#include <gtest/gtest.h>

#include <cstdlib>
#include <thread>

#include "engine/base/files.h"
#include "engine/device/device.h"
#include "engine/scene/app.h"
#include "tests/folder.h"

namespace {

// Replaces a program of the desktop by a script that records its arguments, and whether it belongs to the terminal.
class DesktopPrograms : public testing::Test {
 protected:
  void StandInFor(const std::string& name) {
    const auto program = folder.Path / name;
    const std::string next = asked.string() + ".new";
    WriteFile(program, "#!/bin/sh\nprintf '%s|' \"$@\" >" + next +
                           "\n[ \"$(cut -d ' ' -f 6 /proc/$$/stat)\" = $$ ] || echo ends with the terminal >>" + next +
                           "\nmv " + next + " " + asked.string() + "\n");
    std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    setenv("PATH", (folder.Path.string() + ":" + path).c_str(), 1);
  }
  ~DesktopPrograms() override { setenv("PATH", path.c_str(), 1); }
  std::string Asked() {
    for (int i = 0; i < 500 && !std::filesystem::exists(asked); ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return ReadFile(asked).value_or("nothing");
  }
  const std::string path = std::getenv("PATH");
  Folder folder;
  const std::filesystem::path asked = folder.Path / "asked";
  App app{{.Title = "game", .Windowed = true, .Draws = false, .ByHand = true}};
  App::Scope scope{app};
};

TEST_F(DesktopPrograms, OpenWebPagesAndNothingElse) {
  StandInFor("xdg-open");
  Browser browser;
  for (const char* url : {"", "file:///etc/passwd", "--help", "market://x", "javascript:alert(1)"}) {
    EXPECT_FALSE(browser.Open(url)) << url;
  }
  EXPECT_TRUE(browser.Open("https://example.com/?a=1&b=火 `x`"));
  EXPECT_EQ(Asked(), "https://example.com/?a=1&b=%E7%81%AB%20%60x%60|");
}

TEST_F(DesktopPrograms, RemindWhenItIsTime) {
  StandInFor("notify-send");
  Notifications reminders;
  reminders.Schedule("cancelled", std::chrono::seconds(1));
  reminders.CancelAll();
  reminders.Schedule("now", std::chrono::seconds(2));
  for (int i = 0; i < 70; ++i) app.Step(1 / 30.0f);
  EXPECT_EQ(Asked(), "--app-name=game|--|game|now|");
}

}  // namespace
