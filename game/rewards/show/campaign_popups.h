// Lists the running campaigns, each with a button that opens its feature.
#pragma once
#include "engine/ui/list.h"
#include "game/core/handover.h"
#include "game/gui/popup_manager.h"
#include "game/icons/character_icon.h"
#include "game/rewards/campaigns.h"

// True when the player left the home screen through this list: it opens again on the way back.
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

// A card and the additional per cent that it brings.
class CampaignCharacter : public Node {
 public:
  PARTS(CharacterIcon, icon)
  PARTS(Text, targetValue)
};

// The cards of a campaign. The answer is true to open its quest.
class CampaignCharactersPopup : public PopupWindowBase {
  PARTS(List, listView)
  PARTS(OrbelButton, eventButton)

 public:
  using Answer = bool;
  void Fill(const CampaignModel* campaign, CardRows cards);
};
