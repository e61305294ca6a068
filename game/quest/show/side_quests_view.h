// The screens of free quests and events: first the list of open series, then the stories of the chosen one.
#pragma once
#include "game/gui/scene_view.h"
#include "game/quest/quest_screens.h"
#include "game/quest/show/quest_story_view.h"
#include "game/social/show/navi_chara_controller.h"

class SideSeriesItem : public Node {
  PARTS(Image, picture)
  PARTS(Text, type, seriesTitle, term, challengeCount, clearExceed, release, noContinue)
  PARTS(Node, lock)
  OPTIONAL_PARTS(Node, campaign)

 public:
  PARTS(OrbelButton, button)
  void UpdateItem(const QuestSeriesModel& series);
};

class SideQuestsView : public BaseSceneView {
 protected:
  PARTS(Image, landscape)
  PARTS(SeriesListItem, poster)
  PARTS(Text, words, medals, empty)
  PARTS(Image, medalIcon)
  PARTS(Node, speech, medalField)
  PARTS(List, seriesList)
  PARTS(StoryListView, storyList)
  PARTS(NaviCharaController, naviChara)
  PARTS(OrbelButton, recommendButton, reachButton, exchangeButton, campaignButton, detailButton)

 public:
  Task<> Initialize() override;
  Task<bool> ReInitialize() override;
  bool BackScene() override;

 protected:
  // The two screens differ in these.
  virtual std::vector<QuestEnums::QuestPattern> Patterns() const = 0;
  virtual int& SeriesId() = 0;  // the chosen series; 0: none, all are listed
  virtual MiscEnums::NaviCharaVoiceType VoiceScene(bool hasCampaign) const = 0;
  void Shown() override;
  void ShowRecord() override;

 private:
  void UpdateView();
  void LookAgain();
  void Greet(bool hasCampaign);
  void ShowSeries(const QuestSeriesModel& series);
  void Present(const QuestSeriesModel& series);
  Task<> OnClickSeries(int seriesId);
  Task<> OnClickToFormation(int storyId);
  Task<> Exchange();
  Task<> ShowRanking();
  int _hour = 0;  // the hour of the last update
};

class MiscQuestsView : public SideQuestsView {
 protected:
  std::vector<QuestEnums::QuestPattern> Patterns() const override;
  int& SeriesId() override { return Given(SceneNames::MiscQuests).Series; }
  MiscEnums::NaviCharaVoiceType VoiceScene(bool hasCampaign) const override {
    using enum MiscEnums::NaviCharaVoiceType;
    return hasCampaign ? FreeQuestCampaign : FreeQuest;
  }
};

class EventQuestView : public SideQuestsView {
 protected:
  std::vector<QuestEnums::QuestPattern> Patterns() const override;
  int& SeriesId() override { return Given(SceneNames::EventQuest).Series; }
  MiscEnums::NaviCharaVoiceType VoiceScene(bool hasCampaign) const override {
    using enum MiscEnums::NaviCharaVoiceType;
    return hasCampaign ? EventQuestCampaign : EventQuest;
  }
};
