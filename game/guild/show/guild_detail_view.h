// An overview of the player's guild: members, settings and ranking. The leader changes the settings here.
#pragma once
#include "engine/ui/scroll_view.h"
#include "engine/ui/toggle.h"
#include "game/gui/fighter_view.h"
#include "game/guild/show/guild_popup.h"

class GuildDetailView : public Node {
  PARTS(Many<FighterView>, people)
  PARTS(Text, nameText, guildIdText, memberCountText, policyText, isAutoApprovalText, internalMassageText, noMassage,
        rankingText, rankingPointText)
  PARTS(ScrollView, internalMassageScroll)  // it may have many short lines
  PARTS(OrbelButton, guildConfigEditButton, guildIdCopyButton, nameEditButton, policyEditButton,
        isAutoApprovalEditButton, internalMassageEditButton, rankingButton, rankingRewardButton)

 public:
  enum Mode { Normal, Edit };
  void ChangeMode(Mode mode);
  void Reload();

 protected:
  void Created() override;

 private:
  void ShowPeople();
  Task<> EditName();
  Task<> EditInternalMassage();
  Task<> EditAutoApproval();
  Task<> EditPolicy();
  Task<> ShowRanking();
  Mode _mode = Normal;
  std::vector<int> _looks;  // of the people
};

// One of several options.
class GuildOptionPopup : public GuildPopup {
  PARTS(Choice, radioButton)
  OPTIONAL_PARTS(Text, line)
  PARTS(OrbelButton, applyButton)

 public:
  using Answer = int;
  void Fill(int option) { radioButton.Index = option; }

 protected:
  void Created() override {
    radioButton.SetTexts(Texts());
    radioButton.Index.Listen(this, [this](int option) { line.Set(LineOf(option)); });
    applyButton.OnClick([this] { Reply(radioButton.Index.Get()); });
  }

 private:
  virtual std::vector<std::string> Texts() const = 0;
  virtual std::string LineOf(int) const { return ""; }
};
class GuildAutoApprovalEditPopup : public GuildOptionPopup {
  std::vector<std::string> Texts() const override { return {"参加自由", "承認制"}; }
};
class GuildPolicyEditPopup : public GuildOptionPopup {
  std::vector<std::string> Texts() const override { return GuildPolicyTitles(1); }
  std::string LineOf(int option) const override { return GuildPolicyLine(option + 1); }
};

std::string GuildIdText(int id);  // 0000-0000-0123
