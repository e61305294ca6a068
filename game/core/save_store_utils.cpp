#include "game/core/save_store_utils.h"

#include <algorithm>

#include "engine/device/store.h"
#include "engine/scene/app.h"

using namespace SaveStoreKeyConst;

namespace {

constexpr const char* Prologues = "ES_PLAYED_PROLOGUE";
constexpr const char* Epilogues = "ES_PLAYED_EPILOGUE";

bool Holds(const char* list, int episodeId) {
  return std::ranges::count(App::Get<SaveStore>().GetList(list), std::to_string(episodeId)) > 0;
}

void Add(const char* list, int episodeId) {
  if (Holds(list, episodeId)) return;
  auto episodes = App::Get<SaveStore>().GetList(list);
  episodes.push_back(std::to_string(episodeId));
  App::Get<SaveStore>().SetList(list, episodes);
}

}  // namespace

bool IsPrivacyPolicyConfirmed() { return !App::Get<SaveStore>().GetText(ES_PrivacyPolicy).empty(); }

bool IsPlayedPrologue(int episodeId) { return Holds(Prologues, episodeId); }
void SavePlayedPrologue(int episodeId) { Add(Prologues, episodeId); }
bool IsPlayedEpilogue(int episodeId) { return Holds(Epilogues, episodeId); }
void SavePlayedEpilogue(int episodeId) { Add(Epilogues, episodeId); }

void ForgetWhatWasTold() {
  for (const char* key : {Prologues, Epilogues}) App::Get<SaveStore>().Delete(key);
  for (const char* start :
       {"Liberation", "GUILD_CHAT_SEEN_", "PopupAppealWatchDatetime_", "characters_seenUntil", "HEAVY_ATTACK_KNOWN"})
    App::Get<Preferences>().DeleteAll(start);
}

void SaveStoreClear() {
  auto& store = App::Get<SaveStore>();
  store.Together([&] {
    for (const char* key : {ES_LocalNotification, Prologues, Epilogues}) store.Delete(key);
  });
}
