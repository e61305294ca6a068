#include "engine/base/task.h"

#include <gtest/gtest.h>

#include <string>

#include "engine/scene/app.h"

namespace {

std::string story;  // each event adds a letter

// Adds its letter to the story: in upper case when it is created, in lower case when it is destroyed.
struct Guard {
  explicit Guard(char name) : Name(name) { story += char(std::toupper(name)); }
  ~Guard() { story += Name; }
  char Name;
};

struct Service : Manager {
  Signal<int> Answer;
  Task<int> Ask() {
    Guard open('s');
    const int answer = co_await Answer.Next();
    story += std::to_string(answer);
    co_return answer;
  }
  Task<> Refuse() {
    co_await Frames(1);
    co_await EndThisTask();
  }
};

struct Screen : Node {
  Task<> Use(Service* service) {
    Guard open('n');
    const int answer = co_await service->Ask();
    story += "got" + std::to_string(answer);
  }
  Task<> Wait() {
    Guard open('w');
    co_await Seconds(100);
  }
  Task<> AwaitOther(Screen* other) {
    Guard open('o');
    co_await other->Wait();
    story += "never";
  }
  Task<> Refused(Service* service) {
    Guard open('r');
    co_await service->Refuse();
    story += "never";
  }
  Task<> Throws() {
    Guard open('t');
    co_await Frames(1);
    throw std::runtime_error("as meant");
  }
  Task<> AfterThrow() {
    Guard open('a');
    co_await Throws();
    story += "never";
  }
  Task<> Race(Service* service) {
    const int first = co_await First(Wait(), Use(service));
    story += "first" + std::to_string(first);
  }
  Task<> Brief(int frames = 1) { co_await Frames(frames); }
  // The awaited task runs while this one waits for something else.
  Task<> AwaitLater(Screen* other) {
    Guard open('l');
    auto held = other->Wait();
    co_await Frames(3);
    co_await held;
    story += "never";
  }
  Task<> Together(Screen* other, Service* service) {
    Guard open('t');
    co_await All(other->Brief(), service->Ask());
    story += "all";
  }
  Task<> Apart(Screen* one, Screen* other) {
    Guard open('a');
    story += std::to_string(co_await First(one->Wait(), other->Wait()));
  }
  Task<> Both(Service* service) {
    co_await All(service->Ask(), service->Ask());
    story += "both";
  }
};

Task<> Free(Node* node) {
  Guard open('f');
  co_await Seconds(1);
  story += node ? "!" : "?";
}

class TaskSafety : public testing::Test {
 protected:
  TaskSafety() { story.clear(); }
  void Steps(int count) {
    for (int i = 0; i < count; ++i) app.Step(1 / 30.0f);
  }
  App app{{.Draws = false, .ByHand = true}};
  App::Scope scope{app};
  Service service;
  Screen& screen = app.Root().Add<Screen>();
};

TEST_F(TaskSafety, WaitingTasksContinueAfterTheRaiseNotInsideIt) {
  screen.Run(screen.Use(&service));
  service.Answer.Raise(7);
  EXPECT_EQ(story, "NS");
  Steps(1);
  EXPECT_EQ(story, "NS7sgot7n");
}

TEST_F(TaskSafety, AManagersTaskFinishesWhenItsCallerHasGone) {
  screen.Run(screen.Use(&service));
  screen.Destroy();
  Steps(1);
  EXPECT_EQ(story, "NSn");
  service.Answer.Raise(7);
  Steps(1);
  EXPECT_EQ(story, "NSn7s");
}

TEST_F(TaskSafety, TasksThatWaitForAnEndedTaskAreEnded) {
  Screen& other = app.Root().Add<Screen>();
  screen.Run(screen.AwaitOther(&other));
  other.Destroy();
  EXPECT_EQ(story, "OW");  // coroutine frames are destroyed at the end of the frame
  Steps(1);
  EXPECT_EQ(story, "OWwo");

  story.clear();
  screen.Run(screen.Refused(&service));
  Steps(3);
  EXPECT_EQ(story, "Rr");
}

TEST_F(TaskSafety, ATaskMayEndBeforeItIsAwaited) {
  const auto add = [this]() -> Screen& { return app.Root().Add<Screen>(); };
  Screen& held = add();
  screen.Run(screen.AwaitLater(&held));
  held.Destroy();
  Steps(5);
  EXPECT_EQ(story, "LWwl");

  story.clear();
  Screen& done = add();
  screen.Run(screen.Together(&done, &service));
  Steps(2);
  done.Destroy();  // the task has finished
  Steps(1);
  service.Answer.Raise(1);
  Steps(2);
  EXPECT_EQ(story, "TS1sallt");

  story.clear();
  Screen& early = add();
  screen.Run(screen.Together(&early, &service));
  early.Destroy();
  Steps(2);
  EXPECT_EQ(story, "TSt") << "there is nothing to wait for, whatever the other one does";
  service.Answer.Raise(1);
  Steps(1);

  story.clear();
  Screen &one = add(), &other = add();
  screen.Run(screen.Apart(&one, &other));
  one.Destroy();
  Steps(2);
  EXPECT_EQ(story, "AWWw") << "the other one may still win";
  other.Destroy();
  Steps(2);
  EXPECT_EQ(story, "AWWwwa");
}

TEST_F(TaskSafety, AFailedTaskIsLoggedAndOpensAllGuards) {
  screen.Run(screen.AfterThrow());
  Steps(3);
  EXPECT_EQ(story, "ATta");
}

TEST_F(TaskSafety, ATaskSlotEndsItsOldTask) {
  TaskSlot only;
  only = screen.Wait();
  only = screen.Wait();
  Steps(1);
  EXPECT_EQ(story, "WWw");
  EXPECT_TRUE(only.Running());
  only.End();
  Steps(1);
  EXPECT_EQ(story, "WWww");
}

TEST_F(TaskSafety, FirstEndsTheLosersAndAllWaitsForEach) {
  screen.Run(screen.Race(&service));
  service.Answer.Raise(1);
  Steps(2);
  EXPECT_EQ(story, "WNS1sgot1nwfirst1");
  story.clear();
  screen.Run(screen.Both(&service));
  service.Answer.Raise(2);
  Steps(1);
  EXPECT_EQ(story, "SS2s2sboth");
}

TEST_F(TaskSafety, AFreeTaskBelongsToWhoRunsIt) {
  screen.Run(Free(&screen));
  screen.Destroy();
  Steps(40);
  EXPECT_EQ(story, "Ff");
}

TEST_F(TaskSafety, FramesAreCountedWhileNodesAreDestroyed) {
  TaskSlot brief;
  brief = screen.Brief(3);
  for (const bool runs : {true, true, true, false}) {
    app.Root().Add<Node>().Destroy();
    Steps(1);
    EXPECT_EQ(brief.Running(), runs);
  }
}

TEST_F(TaskSafety, TheGameClockStopsWithItsSubtree) {
  screen.Run(Free(&screen));
  screen.Run(screen.Tween(1, Ease::Linear, [](float) {}));
  app.Root().SetTimeScale(0);
  Steps(40);
  EXPECT_EQ(story, "F");
  app.Root().SetTimeScale(2);
  Steps(15);
  EXPECT_EQ(story, "F!f");
}

TEST_F(TaskSafety, ListenersComeAndGoDuringARaise) {
  Signal<> signal;
  Screen& other = app.Root().Add<Screen>();
  signal.Listen(&screen, [&] {
    story += "a";
    other.Destroy();
    signal.Listen(&screen, [] { story += "late"; });
  });
  signal.Listen(&other, [] { story += "gone"; });
  signal.Listen(&screen, [] { story += "b"; });
  signal.Raise();
  EXPECT_EQ(story, "ab");

  Value<int> value = 3;
  value.Listen(&screen, [](int now) { story += std::to_string(now); });
  value = 3;
  value = 4;
  EXPECT_EQ(story, "ab34");
  Value<int> second;
  value = second = 5;  // copies the number, not the listeners
  value = 6;
  EXPECT_EQ(story, "ab3456");
}

TEST_F(TaskSafety, AListenerOutlivesTheTasksOfItsManager) {
  Signal<> signal;
  {
    Service listener;
    signal.Listen(&listener, [] { story += "heard"; });
    listener.Run(listener.Ask());
    listener.EndTasks();
    Steps(1);
    signal.Raise();
    EXPECT_EQ(story, "Ssheard");
  }
  signal.Raise();
  EXPECT_EQ(story, "Ssheard") << "it ends with its object";
}

}  // namespace
