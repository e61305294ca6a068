#include "game/player/name_entry.h"

#include "game/core/constants.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/text_input_popup.h"
#include "game/player/user_manager.h"

namespace {

// Asks until the server has taken a name.
Task<> EnterName() {
  for (std::string entered;;) {
    const auto name = co_await Open<TextInputPopup>(TextQuestion{.Title = "プレイヤー名入力",
                                                                 .Detail = "プレイヤー名を入力してください",
                                                                 .Refusal = "全角10文字以内で入力してください",
                                                                 .Initial = entered,
                                                                 .Placeholder = "プレイヤー名",
                                                                 .Min = UserNameLength.Min,
                                                                 .Max = UserNameLength.Max,
                                                                 .MustAnswer = true});
    if (!name) continue;
    entered = *name;
    const std::string question =
        Format("プレイヤー名「{0}」でよろしいですか？\n\n※プレイヤー名は後から変更できます", *name);
    if (!co_await Ask("プレイヤー名確認", question)) continue;
    if (co_await Busy(App::Get<UserManager>().RequestUpdateName(*name)) == Status::Success) co_return;
  }
}

}  // namespace

Task<bool> Introduce() {
  auto& user = App::Get<UserManager>();
  if (user.GetUser().UserName().empty()) co_await EnterName();
  if (user.GetUser().TutorialStep() >= TutorialConst::NameEdit) co_return true;
  co_return co_await Busy(user.RequestUpdateTutorial(TutorialConst::NameEdit));
}

std::string ShownName(const std::string& name) { return name.empty() ? "名無しの旅人" : name; }
