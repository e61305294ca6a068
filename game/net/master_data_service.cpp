#include "game/net/master_data_service.h"

#include "engine/base/crypto.h"
#include "engine/base/log.h"
#include "engine/net/http.h"
#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/core/settings.h"
#include "game/net/api_client.h"

namespace {

struct VersionReply {
  RECORD((int, MasterVersion, "overall"), (MasterVersions, Versions, "versions"), (std::string, Key, "key"),
         (std::string, IV, "iv"))
};

constexpr Call<VersionReply> GetVersions{"master", "getVersions", {}, Quiet | NoMerge};
constexpr Call<MasterSet> GetTitle{"master", "title/get", {}, Unsigned | NoMerge};

// Decrypts a table. Nothing when the text is not a valid table file.
std::optional<std::string> Open(const std::string& text, const VersionReply& keys) {
  const auto cipher = FromBase64(text);
  const auto plain = cipher ? AesDecrypt(*cipher, keys.Key, keys.IV, Padding::Zeros) : std::nullopt;
  if (!plain) return std::nullopt;
  try {
    return std::string(wire::MessagePackReader(*plain).Raw());  // cuts off the padding
  } catch (const wire::Damaged&) {
    return std::nullopt;
  }
}

}  // namespace

struct MasterDataService::Update {
  VersionReply Reply;
  std::deque<std::string> Waiting;
  MasterSet Tables;
  bool Failed = false;
};

Task<int> MasterDataService::GetMasterData() {
  auto& master = App::Get<MasterData>();
  const auto answer = co_await Send(GetVersions, {{"versions", master.VersionsAsJson()}});
  if (answer.Status != Status::Success) co_return answer.Status;
  if (!answer) co_return Status::NotFoundMasterData;
  master.MasterVersion = answer->MasterVersion;

  auto update = std::make_shared<Update>(*answer);
  const auto before = std::exchange(_failed, nullptr);
  for (const MasterTable& table : MasterTables()) {
    const int version = GetOrDefault(answer->Versions, table.Name);
    if (version <= master.VersionOf(table.Name)) continue;
    const bool isHere =
        before && before->Tables.contains(table.Name) && GetOrDefault(before->Reply.Versions, table.Name) == version;
    if (isHere)
      update->Tables[table.Name] = before->Tables[table.Name];
    else
      update->Waiting.push_back(table.Name);
  }
  // Loads five tables at a time. The first failure ends all downloads.
  co_await First(
      All(FetchTables(update), FetchTables(update), FetchTables(update), FetchTables(update), FetchTables(update)),
      Failure(update));
  if (update->Failed) {
    _failed = update;
    co_return Status::NotFoundMasterData;
  }
  const bool isWhole = master.DiffUpdate(std::move(update->Tables), answer->Versions);
  co_return isWhole ? Status::Success : Status::NotFoundMasterData;
}

Task<> MasterDataService::FetchTables(std::shared_ptr<Update> update) {
  while (!update->Waiting.empty() && !update->Failed) {
    const std::string table = update->Waiting.front();
    update->Waiting.pop_front();
    const std::string url = Settings().GetMasterDataUrl() + table + ".bytes";
    Log::Info("request master data: {0}", url);
    const HttpReply reply = co_await Fetch({.Url = url});
    const auto rows = reply.Ok() ? Open(reply.Body, update->Reply) : std::nullopt;
    if (rows) {
      update->Tables[table].MessagePack = *rows;
    } else {
      Log::Error("{0} could not be had: {1}", url, reply.Error.empty() ? std::to_string(reply.Status) : reply.Error);
      update->Failed = true;
    }
  }
}

Task<> MasterDataService::Failure(std::shared_ptr<Update> update) {
  co_await Until([update] { return update->Failed; });
}

Task<bool> MasterDataService::GetTitleMasterData() {
  const auto answer = co_await Send(GetTitle);
  if (!answer) co_return false;
  const auto date = answer->find("systemDate");
  if (date != answer->end()) {
    App::Get<ServerTimer>().SetServerTime(
        FromMessagePack<std::string>(date->second.MessagePack).value_or(std::string()));
  }
  App::Get<MasterData>().SetTitleMasters(*answer);
  co_return true;
}
