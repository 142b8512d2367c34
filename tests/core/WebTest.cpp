/*
 * Tests picture downloads and the screenshot upload against real HTTP servers on the loopback
 * address. Each test starts a SmallServer with a fixed answer, lets Await start the routine on a
 * Host and draws frames until the callback brings a result, while the server accepts connections
 * on its own thread. Url is set before that thread starts and Requests is atomic, so both can be
 * read while it runs; LastRequest is a plain string that the thread writes, so a test calls Stop
 * before it looks.
 */
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <thread>

#include "CoreTest.h"
#include "engine/data/Assets.h"
#include "engine/graphics/Screen.h"
#include "frameworks/core/offered/FilesAndAssets.h"
#include "frameworks/core/offered/WebRequest.h"

namespace Orvo {

using engine::Bitmap;

// Answers each request with the same bytes, then closes the connection.
class SmallServer {
public:
  explicit SmallServer(std::string answer) : _answer(std::move(answer)) {
    _socket = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
    // Port 0 in the zeroed address lets the system choose a free one, and getsockname tells which
    // it was.
    getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
    listen(_socket, 16);
    Url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
    _thread = std::thread([this] { Serve(); });
  }
  ~SmallServer() { Stop(); }
  void Stop() {
    if (!_thread.joinable()) return;
    // Wakes the blocked accept with an error, which ends Serve's loop. The socket is closed after
    // the join, so that its number can't go to another file while the thread still uses it.
    shutdown(_socket, SHUT_RDWR);
    _thread.join();
    close(_socket);
  }

  std::string Url;
  std::atomic<int> Requests = 0;
  std::string LastRequest;  // once it has stopped

private:
  void Serve() {
    // The breaks below leave just the inner loops, so each client is closed by the loop's last
    // clause.
    for (int client; (client = accept(_socket, nullptr, nullptr)) >= 0; close(client)) {
      ++Requests;
      LastRequest.clear();
      char buffer[65536];
      while (!IsWhole(LastRequest)) {
        ssize_t count = recv(client, buffer, sizeof buffer, 0);
        if (count <= 0) break;
        LastRequest.append(buffer, static_cast<size_t>(count));
      }
      // One send may take just a part. An empty answer skips the loop, and the client sees a
      // connection that ends without a byte.
      for (size_t sent = 0; sent < _answer.size();) {
        ssize_t count = send(client, _answer.data() + sent, _answer.size() - sent, MSG_NOSIGNAL);
        if (count <= 0) break;
        sent += static_cast<size_t>(count);
      }
      // Ends the answer but keeps reading until the client hangs up: a close with unread bytes
      // left could reset the connection and lose what was sent.
      shutdown(client, SHUT_WR);
      while (recv(client, buffer, sizeof buffer, 0) > 0) continue;
    }
  }
  // The head ends at the blank line, and Content-Length, if it stands before that, adds the body.
  // With the lines "POST / HTTP/1.1" and "Content-Length: 5" and the body "hello", end is 34, so
  // the request is whole at 34 + 4 + 5 = 43 bytes.
  static bool IsWhole(const std::string& request) {
    size_t end = request.find("\r\n\r\n"), length = request.find("Content-Length: ");
    if (end == request.npos) return false;
    size_t bytes = length < end ? std::stoul(request.substr(length + 16)) : 0;
    return request.size() >= end + 4 + bytes;
  }

  std::string _answer;
  int _socket;
  std::thread _thread;
};

std::string Answer(const std::string& status, const std::string& body) {
  return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}

// Has nothing of its own; Await needs a component to start routines on.
class Host : public engine::Component {
  COMPONENT(Host)
};
DESCRIBE(Host) {}

class WebTest : public CoreTest {
protected:
  // Runs frames until the routine has called back.
  template <class Result, class Start>
  Result Await(Start start) {
    std::optional<Result> result;
    Host* host = engine::SceneObject::Create("Host")->AddComponent<Host>();
    host->StartRoutine(start(
        engine::Callback<void(Result)>{engine::Always, [&](Result value) { result = std::move(value); }}));
    // Gives up after 5000 frames, which take at least five seconds, so a routine that never calls
    // back fails the test instead of hanging it.
    for (int i = 0; i < 5000 && !result; ++i) {
      engine::Screen::Draw();
      RunFrame();
      usleep(1000);
    }
    EXPECT_TRUE(result);
    return result.value_or(Result());
  }
  // Its size; 0 if there was none.
  engine::Vector2 LoadImage(const std::string& url) {
    return Await<engine::Vector2>([&](auto done) {
      return QDUtils::LoadImageWWW(url, {engine::Always, [done](const Bitmap* picture) {
                                           engine::Vector2 size;
                                           if (picture)
                                             size = {static_cast<float>(picture->Width),
                                                     static_cast<float>(picture->Height)};
                                           done(size);
                                         }});
    });
  }

  const Bitmap red{2, 1, {255, 0, 0, 255, 255, 0, 0, 255}};
};

TEST_F(WebTest, LoadsPictures) {
  SmallServer good(Answer("200 OK", red.ToPng()));
  EXPECT_EQ(LoadImage(good.Url), engine::Vector2(2, 1));
  SmallServer redirecting("HTTP/1.1 302 Found\r\nLocation: " + good.Url + "\r\nContent-Length: 0\r\n\r\n");
  EXPECT_EQ(LoadImage(redirecting.Url), engine::Vector2(2, 1));
}

TEST_F(WebTest, TakesNothingElseForAPicture) {
  // The page that comes with an error may well be a picture.
  SmallServer missing(Answer("404 Not Found", red.ToPng()));
  EXPECT_EQ(LoadImage(missing.Url), engine::Vector2());
  EXPECT_EQ(missing.Requests, 1);
  SmallServer text(Answer("200 OK", "hello"));
  EXPECT_EQ(LoadImage(text.Url), engine::Vector2());
  SmallServer endless(Answer("200 OK", std::string(17 << 20, 'x')));
  EXPECT_EQ(LoadImage(endless.Url), engine::Vector2());
  EXPECT_EQ(endless.Requests, 1);

  // Nothing but the web, not even by way of a server.
  engine::WriteFile(folder + "/red.png", red.ToPng());
  std::string file = "file://" + folder + "/red.png";
  EXPECT_EQ(LoadImage(file), engine::Vector2());
  SmallServer luring("HTTP/1.1 302 Found\r\nLocation: " + file + "\r\nContent-Length: 0\r\n\r\n");
  EXPECT_EQ(LoadImage(luring.Url), engine::Vector2());
}

TEST_F(WebTest, TriesNineTimesToReachTheServer) {
  // With an empty answer each try ends in a closed connection, and Requests counts connections.
  SmallServer silent("");
  EXPECT_EQ(LoadImage(silent.Url), engine::Vector2());
  EXPECT_EQ(silent.Requests, 9);
}

TEST_F(WebTest, UploadsTheScreen) {
  ASSERT_TRUE(engine::Screen::Open({engine::ScreenKind::Picture, "", {64, 32}}));
  SmallServer server(Answer("200 OK", ""));
  auto upload = [&](engine::Rect rect, const std::string& url) {
    return Await<bool>(
        [&](auto done) { return QDUtils::TakeScreenShotAndUpload(rect, "my \"shot\"\r\nX: y", url, done); });
  };
  EXPECT_TRUE(upload({10, 5, 20, 10}, server.Url));
  EXPECT_EQ(log,
            (std::vector<std::string>{
                "TakeScreenShotAndUpload", "Capture rec (x:10.00, y:5.00, width:20.00, height:10.00)",
                "Finished TakeScreenShotAndUpload", "Start upload to " + server.Url, "Upload image result"}));
  // Joins the thread, so LastRequest is complete, and closes the port, so the next upload to this
  // Url finds nobody.
  server.Stop();
  const std::string& request = server.LastRequest;
  EXPECT_THAT(request, testing::HasSubstr("name=\"frameCount\"\r\n\r\n"));
  // A bare quote or line break in the name would end the filename or start a header of its own, so
  // they have to arrive as %22 and %0D%0A.
  EXPECT_THAT(request,
              testing::HasSubstr("filename=\"my %22shot%22%0D%0AX: y.png\"\r\nContent-Type: image/png"));
  auto sent = Bitmap::FromImage(std::string_view(request).substr(request.find("\x89PNG")));
  ASSERT_TRUE(sent);
  EXPECT_EQ(sent->Width, 20);
  EXPECT_EQ(sent->Height, 10);

  EXPECT_FALSE(upload({10, 5, 20, 10}, server.Url));  // nobody there any more
  EXPECT_THAT(log.back(), testing::StartsWith("Error upload Screenshot:"));
  EXPECT_FALSE(upload({60, 5, 20, 10}, server.Url));
  SmallServer refusing(Answer("500 Internal Server Error", ""));
  EXPECT_FALSE(upload({10, 5, 20, 10}, refusing.Url));
  engine::Screen::Close();
}

}  // namespace Orvo
