#include "game/icons/character_icon.h"

#include <algorithm>

#include "game/assets/sound_manager.h"
#include "game/character/card_make.h"
#include "game/character/card_screens.h"
#include "game/core/upward.h"
#include "game/gui/leave_guard.h"
#include "game/master/picture_addresses.h"
#include "game/player/user_manager.h"

void ShowCardDetail(UserCharacterPtr card, std::vector<UserCharacterPtr> neighbours) {
  if (!card || !App::Get<UserManager>().GetUser().IsFinishedTutorial() || App::Get<LeaveGuards>().IsHeld()) return;
  App::Get<SoundManager>().PlaySe(SeType::SELECT);
  Go(SceneNames::CharacterDetail({.Card = std::move(card), .Among = std::move(neighbours)}));
}

void CharacterIcon::SetCharacter(UserCharacterPtr userCharacter, bool enableLongPress) {
  _userCharacter = std::move(userCharacter);
  _enableLongPress = enableLongPress;
  if (!_userCharacter) return LoadIconImage({});
  const CharacterCardModel& card = _userCharacter->CharacterCardMaster();
  eventLogo.Show(card.IsEvent == 1);
  SetCharacter(_userCharacter->Level, card.Rarity);
  LoadIconImage(GetCharacterIconAddress(card.CharacterAppearanceId, card.Rarity));
}

void CharacterIcon::SetCharacter(const CharacterCardModel& card, bool enableLongPress) {
  SetCharacter(std::make_shared<UserCharacterModel>(CreateByCatalog(card)), enableLongPress);
}

void CharacterIcon::SetCharacter(int atLevel, CharacterEnums::Rarity as) {
  level.Show(atLevel > 0);
  level.Set(Markup("<size=65%>Lv.</size>{0}", atLevel));
  rarity.Show(as != CharacterEnums::Rarity::None);
  rarity.Load(RarityBadgeAddress(as));
}

// Level and rarity shrink with the icon as long as they are legible. The smallest icons show only the face.
void CharacterIcon::ArrangeChildren() {
  constexpr float Whole = 148, Smallest = 64, Level = 24, Outline = 3, Legible = 15;
  const float share = std::min(Box().W / Whole, 1.0f);
  for (Node* sign : {static_cast<Node*>(&level), static_cast<Node*>(&rarity)}) {
    sign->Motion.Alpha = Box().W < Smallest ? 0 : 1;
  }
  TextStyle style = level.GetStyle();
  style.Size = std::max(Level * share, Legible);
  style.OutlineWidth = std::max(Outline * share, 2.0f);
  level.SetStyle(style);
  IconBase::ArrangeChildren();
}

void CharacterIcon::OnLongPress() {
  if (HasDetail()) ShowCardDetail(_userCharacter, Neighbours ? Neighbours() : std::vector<UserCharacterPtr>());
}

void CharacterIcon::Recycled() {
  Neighbours = nullptr;
  IconBase::Recycled();
}
