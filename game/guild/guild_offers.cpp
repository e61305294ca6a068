#include "game/guild/guild_offers.h"

#include "game/gui/dialogs.h"

Task<> OpenGuildOffers() { return Tell("同盟リクエスト選択", "現在同盟リクエストはありません。"); }
