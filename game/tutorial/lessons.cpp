#include "game/tutorial/lessons.h"

#include "game/master/tutorial_enums.h"

namespace {

using enum Lesson::Way;

// The marks that layouts carry.
enum Mark {
  GachaEntry = 160,
  GachaPlay = 161,
  GachaDecide = 162,
  GachaResultBack = 170,
  CharacterEntry = 180,
  DeckEntry = 181,
  DeckPlace = 200,
  CardToChoose = 201,
  DeckPower = 220,
  BackButton = 250,
  TrainingEntry = 251,
  TrainingPlace = 260,
  TrainingStart = 261,
  TrainingDecide = 262,
  TrainingSkip = 270,
  TrainingTicket = 271,
  MenuClose = 280,
  QuestEntry = 300,
  StoryEntry = 301,
  StoryRow = 310,
  EpisodeRow = 320,
  Sortie = 330,
  CreditDecide = 331,
  TeamPages = 350,
  QuestConditions = 380,
  PresentEntry = 420,
  MissionEntry = 430,
};
constexpr int Named = 140, Drawn = 170, Formed = 250, Away = 260, Back = 270, Won = 330, WonAgain = 400;

constexpr Lesson All[] = {
    // The first draw.
    {Named, "Mypage", Say, 150},
    {Named, "Mypage", Press, 160, GachaEntry},
    {Named, "Gacha", Press, 170, GachaPlay},
    {Named, "GachaPlayConfirmPopup", Press, 0, GachaDecide},
    {Drawn, "Gacha", Press, 0, GachaResultBack},
    {Drawn, "Gacha", Press, 0, BackButton},

    // Whoever came joins the team.
    {Drawn, "Mypage", Press, 180, CharacterEntry},
    {Drawn, "CharacterMenuPopup", Press, 0, DeckEntry},
    {Drawn, "DeckFormation", Say, 190},
    {Drawn, "DeckFormation", Press, 200, DeckPlace},
    {Drawn, "CharacterList", Press, 0, CardToChoose},
    {Drawn, "DeckFormation", Say, 210},
    {Drawn, "DeckFormation", Show, 220, DeckPower},
    {Drawn, "DeckFormation", Say, 230},
    {Drawn, "DeckFormation", Press, 250, BackButton, Formed},

    // A training, and how to have it over at once.
    {Formed, "Mypage", Press, 0, CharacterEntry},
    {Formed, "CharacterMenuPopup", Press, 0, TrainingEntry},
    {Formed, "CharacterTraining", Say, 260},
    {Formed, "CharacterTraining", Press, 0, TrainingPlace},
    {Formed, "CharacterList", Choose, 0, CardToChoose},
    {Formed, "CharacterList", Press, 0, TrainingStart},
    {Formed, "CharacterTrainingConfirmPopup", Press, 0, TrainingDecide},
    {Away, "Mypage", Press, 0, CharacterEntry},
    {Away, "CharacterMenuPopup", Press, 0, TrainingEntry},
    {Away, "CharacterTraining", Press, 270, TrainingSkip},
    {Away, "CharacterTrainingSkipPopup", Press, 0, TrainingTicket},
    {Back, "CharacterTraining", Say, 280},
    {Back, "CharacterTraining", Press, 0, BackButton},
    {Back, "CharacterMenuPopup", Press, 0, MenuClose},

    // The first two episodes.
    {Back, "Mypage", Say, 290},
    {Back, "Mypage", Press, 300, QuestEntry},
    {Back, "GlobalQuestSelectPopup", Press, 0, StoryEntry},
    {Back, "QuestStory", Press, 310, StoryRow},
    {Back, "QuestEpisode", Press, 320, EpisodeRow},
    {Back, "QuestFormation", Press, 330, Sortie},
    {Back, "CreditConfirmPopup", Press, 0, CreditDecide},
    {Won, "Mypage", Press, 0, QuestEntry},
    {Won, "GlobalQuestSelectPopup", Press, 0, StoryEntry},
    {Won, "QuestStory", Press, 0, StoryRow},
    {Won, "QuestEpisode", Press, 340, EpisodeRow},
    {Won, "QuestFormation", Show, 350, TeamPages},
    {Won, "QuestFormation", Show, 380, QuestConditions},
    {Won, "QuestFormation", Press, 400, Sortie},
    {Won, "CreditConfirmPopup", Press, 0, CreditDecide},

    // Home again.
    {WonAgain, "QuestEpisode", Press, 410, BackButton},
    {WonAgain, "QuestStory", Press, 0, BackButton},
    {WonAgain, "GlobalQuestSelectPopup", Press, 0, MenuClose},
    {WonAgain, "Mypage", Show, 420, PresentEntry},
    {WonAgain, "Mypage", Show, 430, MissionEntry},
    {WonAgain, "Mypage", Say, 440, 0, TutorialConst::FinishStep},
};

}  // namespace

std::span<const Lesson> Lessons() { return All; }
