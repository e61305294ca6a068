#include "game/flow/screens.h"

#include <algorithm>

#include "game/core/list_of.h"

LIST_OF(const ScreenFacts, Screens, TopScreen, DownloadScreen, MypageScreen, QuestStoryScreen, QuestEpisodeScreen,
        EventQuestScreen, MiscQuestsScreen, LimitBreakQuestScreen, InGameScreen, InGameResultScreen, LeagueResultScreen,
        LeagueScreen, BattleShipScreen, AdventureScreen, InGameAdvScreen, CharacterListScreen, CharacterTrainingScreen,
        CharacterStrengthScreen, CharacterDetailScreen, QuestFormationScreen, DeckFormationScreen, CustomizeScreen,
        GachaScreen, FriendScreen, GuildScreen, ProfileScreen, ExhibitionScreen, LogboScreen, WidgetPageScreen,
        StagingPageScreen);

const ScreenFacts* FactsOf(SceneName scene) {
  const auto found = std::ranges::find(Screens, scene, &ScreenFacts::Name);
  return found == std::end(Screens) ? nullptr : &found->get();
}

std::vector<SceneName> AllScreens() {
  std::vector<SceneName> names;
  for (const ScreenFacts& screen : Screens) names.push_back(screen.Name);
  return names;
}
