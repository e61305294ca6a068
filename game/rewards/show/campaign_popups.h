// The campaigns that run now, each with a way to where it counts.
#pragma once
#include "engine/ui/list.h"
#include "game/core/handover.h"
#include "game/gui/popup_manager.h"
#include "game/icons/character_icon.h"
#include "game/rewards/campaigns.h"

// The player has left home through this list; it is open again on the way back.
inline constexpr Key<bool> CampaignsAtHome{"CAMPAIGN_OPEN_MYPAGE"};

class OpenCampaignItem : public Node {
  PARTS(Image, picture)
  PARTS(Text, campaignCategory, campaignTitle, campaignDescription, untilWhen)

 public:
  PARTS(OrbelButton, button)
  void Fill(const CampaignModel& campaign);
};

class OpenCampaignPopup : public PopupWindowBase {
  PARTS(List, listView)
  PARTS(Text, warning)

 protected:
  void Created() override;
  void ShowRecord() override;

 private:
  Task<> Follow(const CampaignModel* campaign);
};

// A card with what it adds.
class CampaignCharacter : public Node {
 public:
  PARTS(CharacterIcon, icon)
  PARTS(Text, targetValue)
};

// Whom a campaign is for. True when the player wants to go there.
class CampaignCharactersPopup : public PopupWindowBase {
  PARTS(List, listView)
  PARTS(OrbelButton, eventButton)

 public:
  using Answer = bool;
  void Fill(const CampaignModel* campaign, CardRows cards);
};
