// The episodes of the stories, fought with cards as players typically have them.
#pragma once
#include "game/battle/build/battle_builder.h"
#include "game/master/quest_rows.h"
#include "tests/fight/play.h"

using Cards = std::vector<std::shared_ptr<UserCharacterModel>>;

void LoadTables();  // loads the game's own tables into the current App

int LevelOf(const QuestEpModel& episode);  // the level of its strongest enemy
Cards CardsFor(int level);
BuiltBattle BuildStory(const QuestEpModel& episode, const Cards& cards);  // without links and items

// `hand`: a level for HandOf; 0 does nothing.
std::vector<Played> PlayEpisode(const QuestEpModel& episode, const Cards& cards, int hand, unsigned count);
