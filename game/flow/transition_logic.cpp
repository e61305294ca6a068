#include "game/core/transition_logic.h"

#include <algorithm>

#include "game/core/handover.h"
#include "game/core/upward.h"

namespace {

using enum TransitionEnums::TransitionTo;

struct Way {
  TransitionEnums::TransitionTo Target;
  SceneNames Scene;
  const Key<int>* Shows = nullptr;
};
constexpr Way Ways[] = {{Mypage, SceneNames::Mypage},
                        {Profile, SceneNames::Profile},
                        {Quest, SceneNames::QuestStory, &TransitionMainSeries},
                        {LeagueS, SceneNames::League},
                        {LeagueA, SceneNames::League},
                        {Exhibition, SceneNames::Exhibition},
                        {Customize, SceneNames::Customize},
                        {Gacha, SceneNames::Gacha, &GachaId},
                        {Deck, SceneNames::DeckFormation},
                        {Shop, SceneNames::Shop},
                        {Guild, SceneNames::Guild},
                        {Card, SceneNames::CharacterList},
                        {Training, SceneNames::CharacterTraining},
                        {EventQuest, SceneNames::EventQuest, &TransitionEventSeries},
                        {FreeQuest, SceneNames::MiscQuests, &TransitionFreeSeries},
                        {LimitBreakBattle, SceneNames::LimitBreakQuest}};

}  // namespace

void TransitTo(TransitionEnums::TransitionTo target, int id) {
  if (target == Title) return ReturnToTitle();
  const auto way = std::ranges::find(Ways, target, &Way::Target);
  if (way == std::end(Ways)) return;
  if (way->Shows) way->Shows->Set(id);
  Go(way->Scene);
}
