#include "server/in_process_transport.h"

#include <algorithm>

#include "engine/base/format.h"

namespace {

ServerRequest Convert(const HttpRequest& from) {
  ServerRequest request;
  const std::size_t host = std::min(from.Url.find("://") + 3, from.Url.size());
  const std::size_t query = std::min(from.Url.find('?'), from.Url.size());
  const std::size_t path = std::min(from.Url.find('/', host), query);
  request.Method = from.Form.empty() ? "GET" : "POST";
  request.Url = from.Url.substr(0, query);
  request.Path = from.Url.substr(path, query - path);
  for (const auto& [name, value] : from.Headers) request.Headers[ToLower(name)] = value;
  request.Form = ReadForm(std::string_view(from.Url).substr(std::min(query + 1, from.Url.size())));
  for (const auto& [name, value] : from.Form) request.Form[name] = value;
  return request;
}

}  // namespace

std::function<InProcessHttp::Answer(const HttpRequest&)> TransportTo(Handler handler) {
  return [handler = std::move(handler)](const HttpRequest& request) {
    ServerReply reply = handler(Convert(request));
    InProcessHttp::Answer answer;
    answer.Delay = reply.Delay;
    if (reply.StallAfter >= 0) answer.Delay += request.StallSeconds;
    if (reply.Lost || reply.CutAfter >= 0 || reply.StallAfter >= 0) {
      answer.Error = "the line broke";
      return answer;
    }
    answer.Status = reply.Status;
    answer.Body = reply.Shared ? *reply.Shared : std::move(reply.Body);
    for (const auto& [name, value] : reply.Headers) answer.Headers[ToLower(name)] = value;
    return answer;
  };
}

std::function<SocketLine(const HttpRequest&, SocketLine)> TransportTo(SocketHost& host) {
  return [&host](const HttpRequest& request, SocketLine to) { return host.Open(Convert(request), std::move(to)); };
}
