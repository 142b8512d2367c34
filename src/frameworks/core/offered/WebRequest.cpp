/*
 * Carries out one HTTP request without blocking, as a plain GET or as a POST with a form. The
 * constructor only prepares it; the caller then calls Advance again and again until it answers
 * true, and each call moves the transfer a little. Received bytes gather in the Parts object,
 * which also keeps the outcome for the getters. In a browser build the same class is over at once,
 * with an error.
 */
#include "frameworks/core/offered/WebRequest.h"

#include <fmt/format.h>

#ifdef __EMSCRIPTEN__
// A page in a browser has no curl: there every request fails and says so.
namespace Orvo {
struct WebRequest::Parts {
  std::string body, error = "a game in a browser sends no requests";
};
WebRequest::WebRequest(const std::string&) : _parts(std::make_unique<Parts>()) {}
WebRequest::WebRequest(const std::string&, std::vector<FormField>) : _parts(std::make_unique<Parts>()) {}
WebRequest::~WebRequest() = default;
// Over from the first call, so that a caller waiting for the end goes straight on to the error.
bool WebRequest::Advance() {
  return true;
}
const std::string& WebRequest::Error() const {
  return _parts->error;
}
bool WebRequest::MayTryAgain() const {
  return false;
}
const std::string& WebRequest::Body() const {
  return _parts->body;
}
}  // namespace Orvo
#else
#include <curl/curl.h>

namespace Orvo {

namespace {
constexpr size_t MostBytes = 16 << 20;
// Typed long, because curl reads its number options as long from a variable argument list. The
// time covers the whole transfer, redirections included.
constexpr long MostSeconds = 30;
constexpr long MostRedirections = 5;
}  // namespace

struct WebRequest::Parts {
  CURLM* loop = curl_multi_init();
  CURL* request = curl_easy_init();
  // Stays null for a request without a form, which curl_mime_free accepts.
  curl_mime* form = nullptr;
  std::string body, error;
  bool isOver = false, mayTryAgain = false;

  explicit Parts(const std::string& url) {
    curl_easy_setopt(request, CURLOPT_URL, url.c_str());
    curl_easy_setopt(request, CURLOPT_PROTOCOLS_STR, "http,https");
    // Limited separately, so that a redirection can't lead to another protocol either.
    curl_easy_setopt(request, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(request, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(request, CURLOPT_MAXREDIRS, MostRedirections);
    curl_easy_setopt(request, CURLOPT_TIMEOUT, MostSeconds);
    // Keeps curl from using signals for its time-outs, which would disturb programs with several
    // threads.
    curl_easy_setopt(request, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(request, CURLOPT_WRITEFUNCTION, &Parts::Receive);
    curl_easy_setopt(request, CURLOPT_WRITEDATA, this);
  }
  ~Parts() {
    // The order matters: the request leaves the loop before it is freed, and the form goes only
    // after the request that uses it.
    curl_multi_remove_handle(loop, request);
    curl_easy_cleanup(request);
    curl_mime_free(form);
    curl_multi_cleanup(loop);
  }
  // curl holds a pointer to this object for Receive, and a copy would free the same handles twice.
  Parts(const Parts&) = delete;
  Parts& operator=(const Parts&) = delete;

  // Taking less than what came ends the request with an error.
  static size_t Receive(char* bytes, size_t, size_t count, void* self) {
    std::string& body = static_cast<Parts*>(self)->body;
    // A body of exactly MostBytes still passes. The unnamed parameter is the item size, which curl
    // always gives as 1.
    if (body.size() + count > MostBytes) return 0;
    body.append(bytes, count);
    return count;
  }

  // A transfer that worked can still count as failed, by a status of 400 or more; the body is kept
  // then. Only trouble with the connection allows another try. A status such as 404 doesn't, nor
  // does a body that is too long, which curl reports as a write error.
  void End(CURLcode result) {
    isOver = true;
    long status = 0;
    curl_easy_getinfo(request, CURLINFO_RESPONSE_CODE, &status);
    if (result != CURLE_OK) {
      error = curl_easy_strerror(result);
    } else if (status >= 400) {
      error = fmt::format("the server answered {}", status);
    }
    switch (result) {
      case CURLE_COULDNT_RESOLVE_PROXY:
      case CURLE_COULDNT_RESOLVE_HOST:
      case CURLE_COULDNT_CONNECT:
      case CURLE_PARTIAL_FILE:
      case CURLE_OPERATION_TIMEDOUT:
      case CURLE_GOT_NOTHING:
      case CURLE_SEND_ERROR:
      case CURLE_RECV_ERROR:
        mayTryAgain = true;
        break;
      default:
        break;
    }
  }
};

WebRequest::WebRequest(const std::string& url) : _parts(std::make_unique<Parts>(url)) {
  curl_multi_add_handle(_parts->loop, _parts->request);
}

WebRequest::WebRequest(const std::string& url, std::vector<FormField> form)
    : _parts(std::make_unique<Parts>(url)) {
  _parts->form = curl_mime_init(_parts->request);
  for (const FormField& field : form) {
    curl_mimepart* part = curl_mime_addpart(_parts->form);
    curl_mime_name(part, field.Name.c_str());
    // curl copies the bytes, so the form may go away after the constructor. The explicit size lets
    // values contain zero bytes.
    curl_mime_data(part, field.Value.data(), field.Value.size());
    if (!field.FileName.empty()) curl_mime_filename(part, field.FileName.c_str());
    if (!field.ContentType.empty()) curl_mime_type(part, field.ContentType.c_str());
  }
  curl_easy_setopt(_parts->request, CURLOPT_MIMEPOST, _parts->form);
  // Comes last, when the request has all its options.
  curl_multi_add_handle(_parts->loop, _parts->request);
}

// Stands here because Parts must be complete where it is destroyed.
WebRequest::~WebRequest() = default;

bool WebRequest::Advance() {
  if (_parts->isOver) return true;
  int running = 0, left = 0;
  curl_multi_perform(_parts->loop, &running);
  // The loop holds a single request, so there is one message at most and no need to read on.
  if (const CURLMsg* message = curl_multi_info_read(_parts->loop, &left)) _parts->End(message->data.result);
  return _parts->isOver;
}

// Empty while the request runs and after a success, so it tells something only once Advance has
// answered true.
const std::string& WebRequest::Error() const {
  return _parts->error;
}
bool WebRequest::MayTryAgain() const {
  return _parts->mayTryAgain;
}
const std::string& WebRequest::Body() const {
  return _parts->body;
}

}  // namespace Orvo
#endif
