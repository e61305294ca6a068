#include "game/character/card_question.h"
#include "game/collection/exchange_shop_popup.h"
#include "game/collection/library_popup.h"
#include "game/core/collections.h"
#include "game/core/handover.h"
#include "game/core/upward.h"
#include "game/gui/popup_manager.h"
#include "game/player/maintenance_utils.h"
#include "game/pvp/league_rules.h"
#include "game/pvp/league_top_modal.h"
#include "game/pvp/league_view.h"
#include "game/shop/shop_popup.h"

namespace {

using enum TransitionEnums::TransitionTo;
using Gate = PartialMaintenanceType;
using LibraryEnums::Type;
using QuestEnums::QuestPattern;

struct Way {
  TransitionEnums::TransitionTo Target;
  SceneNames Scene = SceneNames::Undefined;  // `Undefined` where there is nothing to see yet; the player is told so
  Gate Needs = Gate::None;
  void (*HandOver)(int id) = nullptr;
  Task<> (*Open)(int id) = nullptr;  // for a popup, which has no scene
  bool (*IsShut)() = nullptr;        // for this player: then the popup tells why
};

void ShowEvents(int id) {
  QuestPatterns.Set({QuestPattern::Event, QuestPattern::Descendent, QuestPattern::Challenge});
  TransitionEventSeries.Set(id);
}
void ShowFreeQuests(int id) {
  QuestPatterns.Set({QuestPattern::Free});
  TransitionFreeSeries.Set(id);
}
template <LibraryEnums::Type Part>
Task<> ShowCollection(int) {
  return OpenLibrary(Part);
}

template <MiscEnums::LeagueType League>
constexpr Way ToLeague(TransitionEnums::TransitionTo target) {
  return {target,
          SceneNames::League,
          Gate::Battle,
          [](int) { LeagueToShow.Set(League); },
          [](int) { return OpenLeagueTop(); },
          [] { return GetLeagueOpenStatus(League) == LeagueOpenStatus::NotRelease; }};
}

void ExchangeCards(int) { CardAsked.Set({.Mode = CharacterEnums::Modes::ExchangePoint}); }

constexpr Way Ways[] = {{Mypage, SceneNames::Mypage},
                        {Profile, SceneNames::Profile},
                        {Quest, SceneNames::QuestStory, Gate::Quest, [](int id) { TransitionMainSeries.Set(id); }},
                        ToLeague<MiscEnums::LeagueType::SLeague>(LeagueS),
                        ToLeague<MiscEnums::LeagueType::ALeague>(LeagueA),
                        {Exhibition, SceneNames::Exhibition, Gate::Battle},
                        {Customize, SceneNames::Customize},
                        {Gacha, SceneNames::Gacha, Gate::Gacha, [](int id) { GachaId.Set(id); }},
                        {Deck, SceneNames::DeckFormation},
                        {.Target = Shop, .Open = [](int id) { return OpenShop(DefineFromTransitionId(id)); }},
                        {.Target = Exchange, .Open = OpenExchangeShop},
                        {Guild, SceneNames::Guild},
                        {Card, SceneNames::CharacterList},
                        {PointExchange, SceneNames::CharacterList, Gate::None, ExchangeCards},
                        {Training, SceneNames::CharacterTraining},
                        {.Target = LibraryCard, .Open = ShowCollection<Type::Card>},
                        {.Target = LibrarySecretCard, .Open = ShowCollection<Type::SecretCard>},
                        {.Target = LibraryAchievement, .Open = ShowCollection<Type::Achievement>},
                        {.Target = LibraryTagSkill, .Open = ShowCollection<Type::TagSkill>},
                        {EventQuest, SceneNames::EventQuest, Gate::Quest, ShowEvents},
                        {FreeQuest, SceneNames::MiscQuests, Gate::Quest, ShowFreeQuests},
                        {LimitBreakBattle, SceneNames::LimitBreakQuest, Gate::Quest}};

}  // namespace

// The popup with the link closes in any case, those below it only when the way is open.
bool TransitTo(TransitionEnums::TransitionTo target, int id) {
  auto& popups = App::Get<PopupManager>();
  popups.CloseAndDestroyCurrentOpenedPopup();
  if (target == Title) return ReturnToTitle(), false;
  const Way* way = FindBy(Ways, &Way::Target, target);
  if (!way || !CheckMaintenanceIfNeeded(way->Needs)) return false;
  popups.CloseAndDestroyAllPopup();
  if (way->Open && (!way->IsShut || way->IsShut())) return popups.Run(way->Open(id)), false;
  const bool isThere = way->Scene == FrontScene();
  if (isThere && !way->HandOver) return false;
  if (way->HandOver) way->HandOver(id);
  if (isThere) return Reload(), false;  // to what the link names there
  Go(way->Scene);
  return true;
}
