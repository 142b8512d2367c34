/*
 * Tests sound from the AudioSource components down to the decoder, the mixer's channels and the
 * limiter. The SoundTest cases run twice, with an open device and without, and must give the same
 * answers, since the state of a source follows the game's time and not what is heard. They move
 * that time with Pass, which advances Time before it updates Audio. The tests at the end need no
 * scene and work directly on buffers of samples.
 */
#include "engine/sound/AudioSource.h"

#include <gmock/gmock.h>

#include <array>
#include <cmath>
#include <utility>

#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "engine/inner/SoundMixer.h"
#include "engine/scene/World.h"
#include "engine/time/Time.h"

namespace engine {
namespace {

// With the (dummy) device and without any: the games must not notice.
class SoundTest : public testing::TestWithParam<bool> {
protected:
  SoundTest() {
    ResetProcessState();
    // Opened only after the reset, and closed before the one in the destructor, so that the device
    // lives within a single test.
    if (GetParam()) Audio::Open();
    source = SceneObject::Create("Source")->AddComponent<AudioSource>();
    tap = Sound::FindAsset("TapButton");   // 0.09 s
    boom = Sound::FindAsset("explosion");  // 0.8 s
  }
  ~SoundTest() override {
    Audio::Close();
    ResetProcessState();
  }
  void Pass(double seconds) {
    Time::Advance(seconds);
    Audio::Update();
  }

  AudioSource* source;
  const Sound *tap, *boom;
};
INSTANTIATE_TEST_SUITE_P(, SoundTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "Device" : "None"; });

TEST_P(SoundTest, PlaysWhileTheClipOrAnEffectSounds) {
  EXPECT_FALSE(source->IsPlaying());
  source->PlayOneShot(tap);
  source->PlayOneShot(boom);
  Pass(0.3);
  EXPECT_TRUE(source->IsPlaying());
  // The tap of 0.09 s is over, and of the two effects the explosion alone still has a voice.
  EXPECT_EQ(Audio::VoiceCount(), 1);
  source->SetMuted(true);  // goes on silently
  Pass(0.3);
  EXPECT_TRUE(source->IsPlaying());
  source->Pause();
  Pass(3);
  EXPECT_FALSE(source->IsPlaying());
  source->Unpause();
  EXPECT_TRUE(source->IsPlaying());
  // The explosion has run for 0.6 s, muted time included, and the 3 s of the pause don't count.
  // These 0.3 s bring it to 0.9 s, past its end at 0.8 s.
  Pass(0.3);
  EXPECT_FALSE(source->IsPlaying());

  source->SetClip(boom);
  source->SetLoops(true);
  source->Play();
  source->Play();  // from the beginning, not twice
  Pass(100);
  EXPECT_TRUE(source->IsPlaying());
  EXPECT_EQ(Audio::VoiceCount(), 1);
  source->Owner()->SetActive(false);
  EXPECT_FALSE(source->IsPlaying());
  EXPECT_EQ(Audio::VoiceCount(), 0);
}

TEST_P(SoundTest, StreamsMusicSideBySide) {
  AudioSource* other = SceneObject::Create("Other")->AddComponent<AudioSource>();
  source->SetClip(Sound::FindAsset("music_battle"));
  other->SetClip(Sound::FindAsset("music_dungeon"));
  for (AudioSource* music : {source, other}) {
    music->SetLoops(true);
    music->Play();
  }
  for (int i = 0; i <= 10; ++i) {  // one fades into the other
    source->SetVolume(1 - static_cast<float>(i) / 10);
    other->SetVolume(static_cast<float>(i) / 10);
    Pass(0.01);
  }
  // The first source has faded to volume 0 by now and still keeps its voice: silence doesn't end
  // it.
  EXPECT_EQ(Audio::VoiceCount(), 2);
  source->Stop();
  EXPECT_TRUE(other->IsPlaying());
}

TEST_P(SoundTest, FewOfManyEqualEffectsAreHeard) {
  for (int i = 0; i < 20; ++i) source->PlayOneShot(boom);
  // Of equal effects started at the same moment three get a voice. The bound isn't on how many
  // sound at a time: 0.1 s later a fourth is let in beside them.
  EXPECT_EQ(Audio::VoiceCount(), 3);
  Pass(0.1);
  source->PlayOneShot(boom);
  EXPECT_EQ(Audio::VoiceCount(), 4);
}

TEST_P(SoundTest, LessImportantOnesMakeRoom) {
  auto playing = [](int priority) {
    auto* music = SceneObject::Create("Music")->AddComponent<AudioSource>();
    music->SetPriority(priority);
    music->SetClip(Sound::FindAsset("music_battle"));
    music->SetLoops(true);
    music->Play();
    return music;
  };
  for (int i = 0; i < 32; ++i) playing(128);
  // A higher number is less important. All 32 voices are taken by sources of 128, so the effect
  // gets none, yet its source counts as playing. The one of 10 then gets in by taking a voice from
  // another, and the total stays at 32.
  source->SetPriority(200);
  source->PlayOneShot(boom);
  EXPECT_EQ(Audio::VoiceCount(), 32);
  EXPECT_TRUE(source->IsPlaying());  // unheard
  playing(10);
  EXPECT_EQ(Audio::VoiceCount(), 32);
}

TEST_P(SoundTest, MissingSoundsAreToldOnceAndSilent) {
  std::vector<std::string> lines;
  Log::Listen([&](LogLevel, std::string_view line) { lines.emplace_back(line); });
  for (int i = 0; i < 2; ++i) source->PlayOneShot(Sound::FindAsset("nothing"));
  // The listener refers to the local lines, so it has to be taken away before they are gone.
  Log::Listen(nullptr);
  EXPECT_THAT(lines, testing::ElementsAre("sounds/nothing.ogg: there is no such sound"));
  EXPECT_FALSE(source->IsPlaying());
}

TEST(SoundFile, LoopsWithoutAGap) {
  std::string bytes = Assets::ReadText("sounds/TapButton.ogg").value(), error;
  auto once = SoundFile::Open(bytes, error), twice = SoundFile::Open(bytes, error);
  std::vector<float> single(100000), doubled(100000);
  size_t count = once->Read(single.data(), single.size(), false);
  // Read counts single samples, not one per pair of channels, hence the factor Channels.
  EXPECT_NEAR(static_cast<double>(count), once->Length() * SoundFile::Rate * SoundFile::Channels, 2);
  // With looping on, Read goes back to the start within the same call and fills all that was asked
  // for. The second half must equal the first sample for sample.
  ASSERT_EQ(twice->Read(doubled.data(), 2 * count, true), 2 * count);
  for (size_t i = 0; i < count; ++i) {
    ASSERT_EQ(doubled[i], single[i]);
    ASSERT_EQ(doubled[i + count], single[i]);
  }
}

TEST(SoundFile, RefusesWhatIsNoSound) {
  std::string bytes = Assets::ReadText("sounds/TapButton.ogg").value(), error;
  EXPECT_FALSE(SoundFile::Open("", error));
  EXPECT_FALSE(SoundFile::Open("OggS and then nothing of the kind", error));
  EXPECT_EQ(error, "is not an OGG sound");
  EXPECT_FALSE(SoundFile::Open(bytes.substr(0, 200), error));
  // A file that was cut off plays as far as it goes, and its loop ends.
  if (auto cut = SoundFile::Open(bytes.substr(0, bytes.size() / 2), error)) {
    std::vector<float> samples(100000);
    // No result is compared, as it is enough that Read returns although looping is on.
    cut->Read(samples.data(), samples.size(), true);
  }
}

TEST(SoundChannels, FollowTheGameWithoutAClick) {
  SoundChannels channels;
  auto tone = [&](bool isEffect) {  // as loud as can be, and endless
    auto channel = std::make_shared<SoundChannel>();
    channel->IsEffect = isEffect;
    channel->Left = channel->Right = 0.4f;
    // Hands out as many samples as asked for, so the channel doesn't end by itself.
    channel->Read = [](float* to, size_t count) { return std::fill(to, to + count, 1.0f), count; };
    channels.Play(channel);
    return channel;
  };
  std::array<float, 512> samples;
  // Two tones of 0.4 make 0.8. As last starts there, a first buffer that faded in from silence
  // would count as a jump.
  float last = 0.8f, steepest = 0;
  auto mix = [&] {
    channels.Mix(samples.data(), samples.size());
    // std::exchange gives the sample before and stores this one. last lives on between calls, so a
    // jump from one buffer to the next is seen too.
    for (float sample : samples)
      steepest = std::max(steepest, std::abs(sample - std::exchange(last, sample)));
    return last;
  };

  auto music = tone(false), effect = tone(true);
  EXPECT_NEAR(mix(), 0.8f, 1e-4f);
  // The music is kept apart as well, without the effect that is mixed into the samples.
  EXPECT_EQ(channels.Music().front(), 0.4f);
  music->Left = music->Right = 0.1f;
  EXPECT_NEAR(mix(), 0.5f, 1e-4f);
  effect->IsPaused = true;
  EXPECT_NEAR(mix(), 0.1f, 1e-4f);
  effect->IsPaused = false;
  EXPECT_NEAR(mix(), 0.5f, 1e-4f);
  effect->IsStopped = true;
  // One buffer is enough for the channel to fade out and be dropped, so clearing IsStopped
  // afterwards doesn't bring it back.
  mix();
  effect->IsStopped = false;  // it's gone
  EXPECT_NEAR(mix(), 0.1f, 1e-4f);
  EXPECT_LT(steepest, 0.01f);
}

TEST(Limiter, TurnsDownInsteadOfCuttingOff) {
  Limiter limiter;
  int cut = 0;
  float loudest = 0;
  for (int buffer = 0; buffer < 40; ++buffer) {
    float samples[1024];
    // The phase runs on from buffer to buffer, so that the limiter sees one unbroken wave twenty
    // times too loud.
    for (int i = 0; i < 1024; ++i) samples[i] = 20 * std::sin(0.05f * static_cast<float>(buffer * 1024 + i));
    limiter.Process(samples, 1024);
    for (float sample : samples) {
      cut += std::abs(sample) >= 1;
      // The first buffer is left out, because there the limiter is still turning down.
      if (buffer > 0) loudest = std::max(loudest, std::abs(sample));
    }
  }
  EXPECT_LT(cut, 100);  // of 40,000, at the very start
  EXPECT_NEAR(loudest, 0.98f, 0.02f);
  float quiet[1024];
  for (int buffer = 0; buffer < 300; ++buffer) {
    // Process works in place, so the buffer is filled anew each time. After long quiet the samples
    // must come out as they went in.
    std::fill(std::begin(quiet), std::end(quiet), 0.5f);
    limiter.Process(quiet, 1024);
  }
  EXPECT_NEAR(quiet[1023], 0.5f, 0.001f);
}

}  // namespace
}  // namespace engine
