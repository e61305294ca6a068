#include "game/collection/show/library_popup.h"

#include "game/gui/loading.h"
#include "game/gui/popup_samples.h"

using LibraryEnums::Type;

void LibraryPopup::Created() {
  Options.KeepsDisplay = true;
  for (int part = 1; PageTab & tab : tabs) {
    tab.OnClick([this, part] {
      badges[std::size_t(part - 1)].Hide();
      return SwitchTab(Type(part));
    });
    ++part;
  }
}

Task<bool> LibraryPopup::Fill(Type part) {
  auto& manager = App::Get<LibraryCollectionManager>();
  if (!co_await Busy(manager.LoadUserDataOnDemand())) co_return false;
  for (int number = 1; CountBadge & badge : badges) badge.Say("N", HasUnread(manager.Library, Type(number++)));
  co_await SwitchTab(part);
  co_return true;
}

// What is seen for the first time is no longer new the next time.
Task<> LibraryPopup::SwitchTab(Type part) {
  auto& manager = App::Get<LibraryCollectionManager>();
  const bool isUnread = HasUnread(manager.Library, part) && !_opened.contains(part);
  if (isUnread && !co_await Busy(manager.ReadUnread(part))) co_return;
  ShowPart(part);
}

void LibraryPopup::ShowPart(Type part) {
  LibBaseItem* const pages[] = {&libCharacter, &libSecretCharacter, &libAchievement, &libTagSkill, &libItem, &libBonus};
  const bool isFirst = _opened.insert(part).second;
  for (int number = 1; LibBaseItem * page : pages) {
    const bool isChosen = Type(number) == part;
    if (isChosen && isFirst) page->Initialize();
    page->Show(isChosen);
    tabs[std::size_t(number++ - 1)].Choose(isChosen);
  }
}

Task<> OpenLibrary(Type part) { co_await Open<LibraryPopup>(part); }

extern constexpr PopupSamples LibrarySamples = {
    {"LibraryPopup", [](PopupManager& by) { by.Run(OpenLibrary()); }, true}};
