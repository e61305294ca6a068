#include "game/character/show/character_detail_view.h"

#include <algorithm>

#include "engine/device/random.h"
#include "game/assets/sound_manager.h"
#include "game/character/card_screens.h"
#include "game/character/character_manager.h"
#include "game/character/show/share_or_capture.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/gui/loading.h"
#include "game/gui/popup_manager.h"
#include "game/gui/screen_facts.h"
#include "game/player/user_manager.h"

namespace {

const std::vector<VoiceType> PlayVoicesTypes = {VoiceType::QUEST_START, VoiceType::MATCHING, VoiceType::GACHA_GET,
                                                VoiceType::TRAINING};

UserCharacterPtr Favorite() {
  const UserModel& user = App::Get<UserManager>().GetUser();
  const auto favorite = user.GetCharacter(user.FavoriteCharacterCd());
  return favorite ? favorite : std::make_shared<UserCharacterModel>();
}

}  // namespace

Task<> CharacterDetailView::Initialize() {
  tabs.SetTexts({"ステータス", "スキル", "必殺技"});
  tabs.Index.Listen(this, [this](int index) {
    statusPanel.Show(index == 0);
    skillPanel.Show(index == 1);
    overdrivePanel.Show(index == 2);
  });
  prevButton.OnClick([this] { Turn(-1); });
  nextButton.OnClick([this] { Turn(1); });
  cardReverseButton.OnClick([this] {
    if (figure.IsShown()) ShowFigure(false);
    cardReverseButton.Style(card.IsReversed() ? "secondary" : "selected");
    return leaf.TurnOver([this] { card.Reverse(); });
  });
  sdButton.OnClick([this] { ShowFigure(!figure.IsShown()); });
  card.OnClick([this] { return Share(); });
  voiceButton.OnClick([this] { PlayVoice(); });
  lockButton.OnClick([this] { return ToggleLock(); });
  strengthButton.OnClick([this] { return Strengthen(); });
  trainingButton.OnClick([] {
    App::Get<PopupManager>().CloseAndDestroyAllPopup();
    Go(SceneNames::CharacterTraining);
  });

  const CardToSee& given = Given(SceneNames::CharacterDetail);
  _userCharacter = given.Card ? given.Card : Favorite();
  _userCharacters = given.Among;
  const auto found = std::ranges::find(_userCharacters, _userCharacter->ObjectCd, &UserCharacterModel::ObjectCd);
  _currentIndex = found == _userCharacters.end() ? -1 : int(found - _userCharacters.begin());
  co_return;
}

void CharacterDetailView::SetCharacter(UserCharacterPtr character) {
  _userCharacter = std::move(character);
  card.SetCharacter(*_userCharacter);
  figure.Load(_userCharacter->CharacterCardMaster().CharacterAppearanceId);
  statusPanel.SetStatus(*_userCharacter);
  skillPanel.SetSkill(_userCharacter);
  overdrivePanel.SetOverdrive(*_userCharacter);
  const bool hasCharacter = App::Get<UserManager>().GetUser().GetCharacter(_userCharacter->ObjectCd) != nullptr;
  for (Node* button : {&lockButton, &strengthButton, &trainingButton}) button->Show(hasCharacter);
  lockButton.Style(_userCharacter->IsProtect() ? "selected" : "secondary");
  prevButton.Show(_currentIndex > 0);
  nextButton.Show(_currentIndex >= 0 && _currentIndex + 1 < int(_userCharacters.size()));
}

// A card that is gone stays in view, without the buttons that need it.
void CharacterDetailView::ShowRecord() {
  const auto now = App::Get<UserManager>().GetUser().GetCharacter(_userCharacter->ObjectCd);
  SetCharacter(now ? now : _userCharacter);
}

void CharacterDetailView::Turn(int by) {
  App::Get<SoundManager>().Hush();
  _currentIndex += by;
  SetCharacter(_userCharacters[std::size_t(_currentIndex)]);
}

void CharacterDetailView::PlayVoice() {
  App::Get<SoundManager>().PlayVoice(PickAtRandom(PlayVoicesTypes), _userCharacter->CharacterMaster().CharacterId,
                                     _userCharacter->CharacterSeriesAppearanceMaster().VoicePattern);
}

// Cards of the catalogue cannot be shared.
Task<> CharacterDetailView::Share() {
  if (!_userCharacter->IsCatalogSpec) co_await ShowToShare(_userCharacter->CharacterCardId);
}

Task<> CharacterDetailView::Strengthen() {
  if (!co_await Busy(App::Get<CharacterManager>().LoadUserDataOnDemand())) co_return;
  App::Get<PopupManager>().CloseAndDestroyAllPopup();
  Go(SceneNames::CharacterStrength({.Card = _userCharacter->ObjectCd, .Among = _userCharacters}));
}

// Shows the character's figure in place of the card, or the card again.
void CharacterDetailView::ShowFigure(bool on) {
  if (card.IsReversed()) card.Reverse();
  cardReverseButton.Style("secondary");
  figure.Show(on);
  card.Show(!on);
  sdButton.Style(on ? "selected" : "secondary");
  if (on) figure.Play("win");
}

Task<> CharacterDetailView::ToggleLock() {
  co_await Busy(App::Get<CharacterManager>().ChangeCharacterProtected(_userCharacter->ObjectCd));
}

extern constexpr ScreenFacts CharacterDetailScreen{.Name = SceneNames::CharacterDetail,
                                                   .Make = &MakeScreen<CharacterDetailView>,
                                                   .Title = "カード詳細",
                                                   .Menus = KeepsMenus,
                                                   .IsLook = true};
