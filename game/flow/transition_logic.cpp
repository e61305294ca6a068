#include "game/character/card_question.h"
#include "game/collection/show/exchange_shop_popup.h"
#include "game/collection/show/library_popup.h"
#include "game/core/collections.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/gacha/gacha_screen.h"
#include "game/gui/popup_manager.h"
#include "game/guild/guild_screen.h"
#include "game/player/maintenance_utils.h"
#include "game/pvp/league_rules.h"
#include "game/pvp/league_screen.h"
#include "game/pvp/show/league_top_modal.h"
#include "game/quest/quest_screens.h"
#include "game/shop/show/shop_popup.h"

namespace {

using enum TransitionEnums::TransitionTo;
using Service = PartialMaintenanceType;
using LibraryEnums::Type;

struct Link {
  TransitionEnums::TransitionTo Target;
  Destination (*To)(int id) = nullptr;
  Service Needs = Service::None;
  Task<> (*Open)(int id) = nullptr;  // for a popup, which has no scene
  bool (*IsShut)() = nullptr;        // for this player: then the popup tells why
};

template <const auto& Scene>
Destination Plainly(int) {
  return Scene;
}

template <LibraryEnums::Type Part>
Task<> ShowCollection(int) {
  return OpenLibrary(Part);
}

template <MiscEnums::LeagueType Which>
constexpr Link ToLeague(TransitionEnums::TransitionTo target) {
  return {target, [](int) { return SceneNames::League({Which}); }, Service::Battle, [](int) { return OpenLeagueTop(); },
          [] { return GetLeagueOpenStatus(Which) == LeagueOpenStatus::NotRelease; }};
}

Destination ToConversion(int) { return SceneNames::CharacterList({.Mode = CharacterEnums::Modes::ExchangePoint}); }

constexpr Link Links[] = {{Mypage, Plainly<SceneNames::Mypage>},
                          {Profile, Plainly<SceneNames::Profile>},
                          {Quest, [](int id) { return SceneNames::QuestStory({id}); }, Service::Quest},
                          ToLeague<MiscEnums::LeagueType::SLeague>(LeagueS),
                          ToLeague<MiscEnums::LeagueType::ALeague>(LeagueA),
                          {Exhibition, Plainly<SceneNames::Exhibition>, Service::Battle},
                          {Customize, Plainly<SceneNames::Customize>},
                          {Gacha, [](int id) { return SceneNames::Gacha({id}); }, Service::Gacha},
                          {Deck, Plainly<SceneNames::DeckFormation>},
                          {.Target = Shop, .Open = [](int id) { return OpenShop(DefineFromTransitionId(id)); }},
                          {.Target = Exchange, .Open = OpenExchangeShop},
                          {Guild, Plainly<SceneNames::Guild>},
                          {Card, Plainly<SceneNames::CharacterList>},
                          {PointExchange, ToConversion},
                          {Training, Plainly<SceneNames::CharacterTraining>},
                          {.Target = LibraryCard, .Open = ShowCollection<Type::Card>},
                          {.Target = LibrarySecretCard, .Open = ShowCollection<Type::SecretCard>},
                          {.Target = LibraryAchievement, .Open = ShowCollection<Type::Achievement>},
                          {.Target = LibraryTagSkill, .Open = ShowCollection<Type::TagSkill>},
                          {EventQuest, [](int id) { return SceneNames::EventQuest({id}); }, Service::Quest},
                          {FreeQuest, [](int id) { return SceneNames::MiscQuests({id}); }, Service::Quest},
                          {LimitBreakBattle, Plainly<SceneNames::LimitBreakQuest>, Service::Quest}};

}  // namespace

// Closes the popup with the link. The popups below it stay open when the target is closed.
bool TransitTo(TransitionEnums::TransitionTo target, int id) {
  auto& popups = App::Get<PopupManager>();
  popups.CloseAndDestroyCurrentOpenedPopup();
  if (target == Title) return ReturnToTitle(), false;
  const Link* way = FindBy(Links, &Link::Target, target);
  if (!way || !CheckMaintenanceIfNeeded(way->Needs)) return false;
  popups.CloseAndDestroyAllPopup();
  if (way->Open && (!way->IsShut || way->IsShut())) return popups.Run(way->Open(id)), false;
  const Destination to = way->To(id);
  const bool isThere = to.Scene == FrontScene();
  if (!isThere || to.Given.has_value()) Go(to);
  return !isThere;
}
