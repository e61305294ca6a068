#include "game/tutorial/lessons.h"

#include "game/enums/tutorial_enums.h"

namespace {

using enum Lesson::Way;

// The marks in the layouts.
enum Mark {
  GachaEntry = 160,  // and what can be drawn there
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
  TrainingGo = 261,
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
  Items = 360,
  Companion = 370,
  QuestConditions = 380,
  PresentEntry = 420,
  MissionEntry = 430,
};
using namespace TutorialConst;

constexpr Lesson Course[] = {
    // The first draw.
    {NameEdit, "Mypage", Say, 150},
    {NameEdit, "Mypage", Press, 160, GachaEntry},
    {NameEdit, "Gacha", Press, 170, GachaEntry},
    {NameEdit, "GachaPlayConfirmPopup", Press, 0, GachaDecide},
    {.Saved = Drawn, .Place = "Gacha", .Does = Press, .Mark = GachaResultBack, .IsBright = true},
    {Drawn, "Gacha", Press, 0, BackButton},

    // One of the drawn cards joins the team.
    {Drawn, "Mypage", Press, 180, CharacterEntry},
    {Drawn, "CharacterMenuPopup", Press, 0, DeckEntry},
    {Drawn, "DeckFormation", Show, 190, TeamPages},
    {Drawn, "DeckFormation", Press, 200, DeckPlace},
    {Drawn, "CharacterList", Press, 0, CardToChoose},
    {Drawn, "DeckFormation", Say, 210},
    {Drawn, "DeckFormation", Show, 220, DeckPower},
    {Drawn, "DeckFormation", Say, 230},
    {Drawn, "DeckFormation", Say, 240},
    {Drawn, "DeckFormation", Press, 250, BackButton, Formed},

    // A training, and how to skip it.
    {Formed, "Mypage", Press, 255, CharacterEntry},
    {Formed, "CharacterMenuPopup", Press, 0, TrainingEntry},
    {Formed, "CharacterTraining", Show, 260, TrainingPlace},
    {Formed, "CharacterTraining", Press, 0, TrainingPlace},
    {Formed, "CharacterList", Choose, 0, CardToChoose},
    {Formed, "CharacterList", Press, 0, TrainingGo},
    {Formed, "CharacterTrainingConfirmPopup", Press, 0, TrainingDecide},
    {TrainingStart, "Mypage", Press, 255, CharacterEntry},
    {TrainingStart, "CharacterMenuPopup", Press, 0, TrainingEntry},
    {TrainingStart, "CharacterTraining", Press, 270, TrainingSkip},
    {TrainingStart, "CharacterTrainingSkipPopup", Press, 0, TrainingTicket},
    {TrainingEnd, "CharacterTraining", Press, 280, BackButton, 0, TrainingPlace},
    {TrainingEnd, "CharacterMenuPopup", Press, 0, MenuClose},

    // The first two episodes.
    {TrainingEnd, "Mypage", Say, 290},
    {TrainingEnd, "Mypage", Press, 300, QuestEntry},
    {TrainingEnd, "GlobalQuestSelectPopup", Press, 0, StoryEntry},
    {TrainingEnd, "QuestStory", Press, 310, StoryRow},
    {TrainingEnd, "QuestEpisode", Press, 320, EpisodeRow},
    {TrainingEnd, "QuestFormation", Press, 330, Sortie},
    {TrainingEnd, "CreditConfirmPopup", Press, 0, CreditDecide},
    {FirstWin, "Mypage", Press, 300, QuestEntry},
    {FirstWin, "GlobalQuestSelectPopup", Press, 0, StoryEntry},
    {FirstWin, "QuestStory", Press, 0, StoryRow},
    {FirstWin, "QuestEpisode", Press, 340, EpisodeRow},
    {FirstWin, "QuestFormation", Show, 350, TeamPages},
    {FirstWin, "QuestFormation", Show, 360, Items},
    {FirstWin, "QuestFormation", Show, 370, Companion},
    {FirstWin, "QuestFormation", Show, 380, QuestConditions},
    {FirstWin, "QuestFormation", Show, 390, QuestConditions},
    {FirstWin, "QuestFormation", Press, 400, Sortie},
    {FirstWin, "CreditConfirmPopup", Press, 0, CreditDecide},

    // Back to the home screen.
    {SecondWin, "QuestEpisode", Press, 410, BackButton},
    {SecondWin, "QuestStory", Press, 0, BackButton},
    {SecondWin, "GlobalQuestSelectPopup", Press, 0, MenuClose},
    {SecondWin, "Mypage", Show, 420, PresentEntry},
    {SecondWin, "Mypage", Show, 430, MissionEntry},
    {SecondWin, "Mypage", Say, 440, 0, FinishStep},
};

}  // namespace

std::span<const Lesson> Lessons() { return Course; }
