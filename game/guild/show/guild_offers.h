// The members' calls for help with an opponent of a card's limit-break sheet, and the start of that fight.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/enemy_icon.h"
#include "game/guild/show/guild_popup.h"
#include "game/icons/character_icon.h"
#include "game/quest/guild_offer_model.h"

class GuildOfferCell : public Node {
  PARTS(EnemyIcon, enemyIcon)
  PARTS(CharacterIcon, characterIcon)
  PARTS(Text, title, memberName, level)
  PARTS(Node, playedMask, check)

 public:
  PARTS(OrbelButton, button)
  void Fill(const GuildOfferModel& offer, bool isChosen);
};

// Answers with the row that was chosen; -1: none.
class GuildOfferListPopup : public GuildPopup {
  PARTS(Node, room)
  PARTS(List, list)
  PARTS(Text, warning)
  PARTS(OrbelButton, confirm)

 public:
  using Answer = int;
  void Fill(std::vector<GuildOfferModel> offers);

 private:
  int _chosen = -1;
};

EnemyIconContext EnemyOf(const GuildOfferModel& offer);
EnemyIconContext RequestedEnemy(const LimitBreakModel* panel);  // the opponent that the guild is asked to fight
Task<> OpenGuildOffers();
Task<> AnswerOffer(GuildOfferModel offer);  // shows the opponent, then opens the choice of fighters
