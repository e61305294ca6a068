// The episodes of the stories, fought with cards as players have them by then.
#pragma once
#include "game/battle/build/battle_builder.h"
#include "game/master/quest_rows.h"
#include "tests/fight/play.h"

using Cards = std::vector<std::shared_ptr<UserCharacterModel>>;

void LoadTables();  // the game's own master data, for the App that is running

int LevelOf(const QuestEpModel& episode);  // of its strongest enemy
Cards CardsFor(int level);
BuiltBattle BuildStory(const QuestEpModel& episode, const Cards& cards);  // without links and items

// `hand` is how well the cards are played: a level, or 0, by nobody.
std::vector<Played> PlayEpisode(const QuestEpModel& episode, const Cards& cards, int hand, unsigned count);
