#pragma once

#include <memory>
#include <string>
#include <vector>

namespace Orvo {

// One request to a web server, made while the game runs on:
//
//   WebRequest request("https://example.org/icon.png");
//   while (!request.Advance()) co_await NextFrame();
//
// Only http and https, with certificates checked; at most 16 megabytes and 30 seconds.
class WebRequest {
public:
  struct FormField {
    std::string Name, Value;
    std::string FileName, ContentType;  // for files
  };

  explicit WebRequest(const std::string& url);                      // GET
  WebRequest(const std::string& url, std::vector<FormField> form);  // POST
  ~WebRequest();
  WebRequest(const WebRequest&) = delete;
  WebRequest& operator=(const WebRequest&) = delete;

  // Does what can be done without waiting; true once the request is over.
  bool Advance();

  // Afterwards. Empty if the server has answered with what was asked for.
  const std::string& Error() const;
  // The server wasn't reached, or lost on the way: another try may succeed.
  bool MayTryAgain() const;
  const std::string& Body() const;

private:
  struct Parts;
  std::unique_ptr<Parts> _parts;
};

}  // namespace Orvo
