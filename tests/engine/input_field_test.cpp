// Text input, from the events of keyboard, mouse and input method to the text in a field.
#include "engine/ui/input_field.h"

#include <gtest/gtest.h>

#include "engine/base/files.h"
#include "engine/scene/app.h"
#include "engine/scene/input_guards.h"
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "tests/draw/hands.h"
#include "tests/draw/hidden_window.h"

namespace {

class Form : public Node {
  PARTS(InputField, name, id, mail, password, letter)
  PARTS(Button, send)

 public:
  InputField &Name = name, &Id = id, &Mail = mail, &Password = password, &Letter = letter;
  Button& Send = send;
};

class Writing : public testing::Test {
 protected:
  Writing() {
    Page.Send.OnClick([this] { Sent = Page.Name.Get(); });
    Step();
  }
  Form& Lay() {
    App::Get<Layouts>().Add("Form", R"(<Column pad="10" gap="5">
      <name/><id id="1"/><mail mail="1"/><password secret="1"/><letter lines="1" size="300 130"/><send text="OK"/>
    </Column>)");
    Node& layer = Game.Root().Add<Node>();
    layer.Rules.Children = Flow::Stack;
    return layer.Add<Form>();
  }
  void Step() { Game.Step(App::FrameByHand); }
  void Click(const Node& node, Point from = {20, 20}) {
    const Rect box = node.BoxOnScreen();
    Player.Mouse(SDL_MOUSEBUTTONDOWN, Point{box.X, box.Y} + from);
    Player.Mouse(SDL_MOUSEBUTTONUP, Point{box.X, box.Y} + from);
  }
  void Keys(std::initializer_list<SDL_Keycode> keys, int mod = 0) {
    for (const SDL_Keycode key : keys) Player.Key(key, mod);
  }
  void Paste(const std::string& text) {
    SDL_SetClipboardText(text.c_str());
    Player.Key(SDLK_v, KMOD_LCTRL);
    Step();
  }

  PlainPictures Source;
  App Game{{.Source = &Source, .Content = ContentFolder(), .Width = 1337, .ByHand = true}};
  App::Scope Scope{Game};
  Hands Player{1337};
  Form& Page = Lay();
  std::string Sent;
};

// A click first confirms the text that is being composed. Then the clicked button gets the event.
TEST_F(Writing, AClickConfirmsTheComposedText) {
  Click(Page.Name);
  Player.Type("星");
  Player.Compose("かげ");
  Click(Page.Send);
  Step();
  EXPECT_EQ(Sent, "星かげ");
  EXPECT_EQ(Page.Name.Length(), 3);
  Player.Compose("ほｓ");
  Step();
  Click(Page.Letter);
  Player.Compose("ほし");  // typed before the click, but reported after it
  Step();
  Player.Compose("");
  Player.Type("ほし");  // some input methods send the text once more after a restart
  Player.Type("か");
  Step();
  EXPECT_EQ(Page.Name.Get(), "星かげほし");
  EXPECT_EQ(Page.Letter.Get(), "か");
}

TEST_F(Writing, KeysAndLettersKeepTheirOrder) {
  Click(Page.Name);
  Player.Type("a");
  Player.Type("b");
  Player.Key(SDLK_BACKSPACE);
  Player.Type("c");
  Click(Page.Send);
  Step();
  EXPECT_EQ(Sent, "ac");
}

// A window opens over the field. When it closes, the field continues with the composed text.
TEST_F(Writing, AFieldGetsNoInputBehindAWindow) {
  Click(Page.Name);
  Player.Compose("ほし");
  Step();
  {
    const ModalInput window;
    Player.Type("xyz");
    Keys({SDLK_BACKSPACE, SDLK_ESCAPE});
    Step();
  }
  Player.Type("かげ");
  Step();
  EXPECT_EQ(Page.Name.Get(), "ほしかげ");
}

TEST_F(Writing, EachFieldAcceptsOnlyItsKindOfText) {
  const struct {
    InputField& Field;
    const char *Pasted, *Taken;
  } cases[] = {
      {Page.Name, "\tほし\r\nかげ\n", "ほし かげ"},
      {Page.Name, "\u202Eabc\u200Bほし\xFF", "abcほし"},
      {Page.Name, "👨‍👩‍👧 か\u3099", "👨‍👩‍👧 か\u3099"},
      {Page.Letter, "a\r\nb\tc", "a\nb c"},
      {Page.Id, "Ｈ４２７０４５", "H427045"},
      {Page.Id, " h427ー045　\n", "H427-045"},
      {Page.Mail, "ｈｏｓｈｉ＠ｅｘａｍｐｌｅ．ｊｐ ", "hoshi@example.jp"},
      {Page.Password, "ｔomo灯9", "tomo9"},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.Pasted);
    Click(one.Field);
    Keys({SDLK_a}, KMOD_LCTRL);
    Paste(one.Pasted);
    EXPECT_EQ(one.Field.Get(), one.Taken);
  }
  Keys({SDLK_a}, KMOD_LCTRL);
  Player.Compose("灯火");
  Step();
  EXPECT_EQ(Page.Password.Length(), 5) << "nothing is composed in a password";
  std::string much;
  for (int i = 0; i < 300000; ++i) much += "星";
  Click(Page.Name);
  Keys({SDLK_a}, KMOD_LCTRL);
  Paste(much);
  EXPECT_EQ(Page.Name.Length(), Page.Name.MaxLength);
}

TEST_F(Writing, KeysAndClicksMoveTheCaret) {
  Click(Page.Letter);
  Paste("ほしかげ\nか\u3099👍🏽ab\n123456");
  const struct {
    std::vector<SDL_Keycode> Keys;
    int Mod;
    const char* Text;
  } cases[] = {
      {{SDLK_UP, SDLK_HOME}, 0, "ほしかげ\n|か\u3099👍🏽ab\n123456"},
      {{SDLK_DELETE, SDLK_RIGHT, SDLK_BACKSPACE}, 0, "ほしかげ\n|ab\n123456"},
      {{SDLK_UP, SDLK_UP, SDLK_RIGHT}, 0, "ほ|しかげ\nab\n123456"},
      {{SDLK_RIGHT, SDLK_RIGHT}, KMOD_LSHIFT, "ほ|げ\nab\n123456"},
      {{SDLK_DOWN, SDLK_DOWN, SDLK_DOWN}, 0, "ほげ\nab\n123456|"},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.Text);
    for (const SDL_Keycode key : one.Keys) Player.Key(key, one.Mod);
    Player.Type("|");
    Step();
    EXPECT_EQ(Page.Letter.Get(), one.Text);
    Player.Key(SDLK_BACKSPACE);
    Step();
  }
  Click(Page.Letter, {20, 55});  // the second line
  Click(Page.Letter, {20, 55});
  Player.Type("AB");
  Player.Key(SDLK_END);
  Player.Type("|");
  Player.Key(SDLK_a, KMOD_LCTRL);
  Player.Key(SDLK_x, KMOD_LCTRL);
  Step();
  EXPECT_EQ(Page.Letter.Get(), "");
  char* copied = SDL_GetClipboardText();
  EXPECT_STREQ(copied, "ほげ\nAB|\n123456");
  SDL_free(copied);
}

TEST_F(Writing, TabAndEnterLeadToTheNextField) {
  Click(Page.Name);
  Player.Type("a");
  Player.Key(SDLK_TAB);
  Player.Type("b");
  Player.Key(SDLK_RETURN);  // the next one is empty
  Player.Type("c");
  Player.Key(SDLK_TAB, KMOD_LSHIFT);
  Player.Type("d");
  Step();
  EXPECT_EQ(Page.Name.Get() + " " + Page.Id.Get() + " " + Page.Mail.Get(), "a BD c");
  Page.Password.Set("e");
  Page.Letter.Set("f");
  Player.Key(SDLK_RETURN);  // No field is empty: the form is complete. The focus stays, as in a chat.
  Player.Type("g");
  Step();
  EXPECT_EQ(Page.Id.Get(), "BDG");
}

}  // namespace
