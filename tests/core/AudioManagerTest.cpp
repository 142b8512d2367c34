/*
 * Plays sounds through an AudioManager and checks what a player would hear, moving time on by the
 * frames the tests run. The fixture makes a new manager for a test, and the tests that need
 * another one point the shared audio member at it. Most checks compare Heard, the volume that
 * reaches the player, with Full, the volume in the sound's data. Mute choices travel through the
 * engine's Store, so they are checked across a restart, while fades and lowered volumes are
 * checked by letting frames pass.
 */
#include "frameworks/core/AudioManager.h"

#include "CoreTest.h"
#include "engine/scene/Scenes.h"

namespace Orvo {

using engine::AudioSource;
using engine::SceneObject;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr const char* Music = "music_battle";
constexpr const char* Other = "music_dungeon";

class AudioManagerTest : public CoreTest {
protected:
  // Moves the pointer to the new manager; an earlier manager is not destroyed by this call.
  AudioManager* Create() { return audio = SceneObject::Create("Audio")->AddComponent<AudioManager>(); }
  void SetUp() override {
    CoreTest::SetUp();
    Create();
  }
  // What the player hears of a sound.
  float Heard(const char* name) const {
    // A missing source, a stopped one and a muted one count as silence alike, so a 0 does not tell
    // which it was.
    const AudioSource* source = audio->GetAudioSource(name);
    return source && source->IsPlaying() && !source->Muted() ? source->Volume() : 0;
  }
  // The data is used unchecked, so the name must be one the manager knows.
  float Full(const char* name) const { return audio->GetAudioData(name)->volume; }
  int SourceCount() const {
    // Sources on other objects, such as the one in OwnSourcesKeepTheirClip, are not counted.
    return static_cast<int>(audio->Owner()->GetComponentsInChildren<AudioSource>().size());
  }

  AudioManager* audio = nullptr;
};

TEST_F(AudioManagerTest, KnowsEverySoundThatShips) {
  // SetUp has already created the manager, so this shows that creating it reported nothing.
  EXPECT_THAT(log, IsEmpty());
  for (std::string name : {"button", "Tap", "sfx_victory", "sfx_lose", "shot_Fire"}) {
    audio->PlaySFX(name);
    EXPECT_TRUE(audio->GetAudioSource(name)->IsPlaying()) << name;
  }
  audio->PlaySFX(engine::EnumName(AudioName::TapButton));
  audio->PlaySFX("");
  EXPECT_THAT(log, IsEmpty());
  // Case counts in sound names: the enumerator's name above is found, this spelling is not.
  audio->PlaySFX("tapButton");
  EXPECT_THAT(log, ElementsAre("Sound nametapButtonnot found!"));
}

TEST_F(AudioManagerTest, MutingIsRemembered) {
  audio->PlayMusic(Music);
  EXPECT_EQ(Heard(Music), Full(Music));
  audio->MuteMusic(true);
  audio->MuteSfx(true);
  EXPECT_EQ(Heard(Music), 0);
  // The frame ends with a flush of the store, so both choices are written before Restart closes
  // and reopens it.
  RunFrame();
  Restart();
  EXPECT_EQ(engine::Store::GetInt("Orvo_MuteMusic"), 1);
  EXPECT_EQ(engine::Store::GetInt("Orvo_MuteSFX"), 1);

  Create();
  audio->PlaySFX("button");
  // A muted effect is not even given a source.
  EXPECT_FALSE(audio->GetAudioSource("button"));
  audio->PlayMusic(Music);
  EXPECT_EQ(Heard(Music), 0);
  // Muted music, unlike a muted effect, plays on in silence: it is heard here without another
  // PlayMusic.
  audio->MuteMusic(false);
  EXPECT_EQ(Heard(Music), Full(Music));
  EXPECT_EQ(engine::Store::GetInt("Orvo_MuteMusic"), 0);
}

TEST_F(AudioManagerTest, MusicPlaysOnce) {
  audio->PlayMusic(Music);
  // Asking again for music that plays must not list it twice.
  audio->PlayMusic(Music);
  EXPECT_THAT(audio->ListIsPlayingMusic(), ElementsAre(Music));
  audio->PauseMusic(Music);
  EXPECT_FALSE(audio->IsMusicPlaying(Music));
  audio->UnPauseMusic(Music);
  EXPECT_TRUE(audio->IsMusicPlaying(Music));
  audio->StopMusic(Music);
  EXPECT_FALSE(audio->IsMusicPlaying(Music));
  EXPECT_THAT(audio->ListIsPlayingMusic(), IsEmpty());
}

TEST_F(AudioManagerTest, IdleSourcesGoEightAtATime) {
  for (const char* name : {"button", "Tap", "tick", "tab", "toggle", "error", "coin", "sell", "equip", "gem",
                           "essence", "hit_Ice"}) {
    audio->PlaySFX(name);
  }
  audio->PlayMusic(Music);
  // Twelve effects and one piece of music make 13 sources. About every five seconds up to eight
  // idle ones go: 13 - 8 = 5, then the last four effects, which leaves the music.
  EXPECT_EQ(SourceCount(), 13);
  RunFor(4.9);
  EXPECT_EQ(SourceCount(), 13);
  RunFor(0.3);
  EXPECT_EQ(SourceCount(), 5);
  RunFor(5);
  EXPECT_EQ(SourceCount(), 1);
  EXPECT_TRUE(audio->IsMusicPlaying(Music));
}

TEST_F(AudioManagerTest, LoweredSoundsComeBack) {
  audio->LowerVolume(Music, 1);  // nothing to lower yet
  audio->PlayMusic(Music);
  audio->LowerVolume(Music, 2);
  EXPECT_FLOAT_EQ(Heard(Music), Full(Music) / 3);
  // A second request while the first still runs must not lengthen it: after 2.1 seconds the first
  // one's 2 seconds are over, and the 20 count for nothing.
  audio->LowerVolume(Music, 20);
  audio->MuteMusic(true);
  // The lowering ends while the music is muted. That must not make it audible, yet the full volume
  // has to be there once it is unmuted.
  RunFor(2.1);
  EXPECT_EQ(Heard(Music), 0);
  audio->MuteMusic(false);
  EXPECT_EQ(Heard(Music), Full(Music));
}

TEST_F(AudioManagerTest, MusicFades) {
  audio->FadeIn(Music, 1);
  // No frame has run yet, so FadeIn itself must already have set the low starting volume.
  float step = Heard(Music);
  EXPECT_LT(step, Full(Music) / 2);
  RunFor(0.1);
  EXPECT_GT(Heard(Music), step);
  RunFor(1);
  EXPECT_EQ(Heard(Music), Full(Music));

  audio->PlayMusic(Other);
  audio->FadeOut(Music, 1);
  RunFor(0.1);
  EXPECT_GT(Heard(Music), 0);
  // Two fade outs can't run together. The newcomer is stopped at once, while the first fades on to
  // its end.
  audio->FadeOut(Other, 1);
  EXPECT_EQ(Heard(Other), 0);
  RunFor(1);
  EXPECT_FALSE(audio->GetAudioSource(Music)->IsPlaying());
  EXPECT_EQ(log.back(),
            "Could not handle two fade outs at once : music_dungeon , music_battle! Stopped the music "
            "music_dungeon");
  RunFor(2);
  // A fade of no length takes effect in the call itself, without a frame.
  audio->FadeIn(Music, 0);
  EXPECT_EQ(Heard(Music), Full(Music));
  audio->FadeOut(Music, 0);
  EXPECT_EQ(Heard(Music), 0);

  audio->PlayMusic(Music);
  audio->FadeOut(Music, 1);
  RunFor(0.2);
  float low = Heard(Music);
  // Turning round in the middle of a fade out starts from the volume reached, not from silence,
  // and the old fade must not pull the music down later.
  audio->FadeIn(Music, 1);
  EXPECT_GE(Heard(Music), low);
  RunFor(1);
  EXPECT_EQ(Heard(Music), Full(Music));
}

// Every way of doing five of these things one after the other: what is muted is never heard, and whoever asks
// for the music afterwards gets it at its full volume.
TEST_F(AudioManagerTest, MusicComesBackRightInEveryOrder) {
  using Step = void (*)(AudioManager*);
  const Step steps[] = {
      [](AudioManager* a) { a->PlayMusic(Music); },         [](AudioManager* a) { a->StopMusic(Music); },
      [](AudioManager* a) { a->FadeOut(Music, 0.4f); },     [](AudioManager* a) { a->FadeIn(Music, 0.4f); },
      [](AudioManager* a) { a->MuteMusic(true); },          [](AudioManager* a) { a->MuteMusic(false); },
      [](AudioManager* a) { a->LowerVolume(Music, 0.3f); },
  };
  const int count = std::size(steps), length = 5;
  int orders = 1;
  // Seven steps in five places make 7 * 7 * 7 * 7 * 7 = 16807 orders.
  for (int i = 0; i < length; ++i) orders *= count;
  for (int order = 0; order < orders; ++order) {
    // Reads the order as a number in base 7, lowest digit first: 9 is 2 + 1 * 7, so it runs
    // FadeOut, StopMusic and then PlayMusic three times.
    for (int i = 0, rest = order; i < length; ++i, rest /= count) {
      steps[rest % count](audio);
      RunFrame(0.1);
      if (audio->IsMuteMusic()) ASSERT_EQ(Heard(Music), 0) << order;
    }
    audio->MuteMusic(false);
    audio->PlayMusic(Music);
    // 1.2 seconds outlast the fades of 0.4 and the lowering of 0.3, so whatever the steps left
    // running has ended by the check.
    for (int i = 0; i < 12; ++i) RunFrame(0.1);
    ASSERT_EQ(Heard(Music), Full(Music)) << order;
    // One manager serves all the orders, so the music must not play on into the next one.
    audio->StopMusic(Music);
  }
}

// The music fades out while the next scene opens, and is asked for again there.
TEST_F(AudioManagerTest, OneManagerServesAllScenes) {
  // Removes the manager from SetUp right away, so that the one from the scene's template becomes
  // the instance.
  engine::Destroy(audio->Owner());
  engine::World::RunDestruction();
  auto open = [this] {
    engine::Scenes::LoadText(R"({ "objects": [{ "template": "AudioManager" }] })", "scene");
    audio = AudioManager::Instance();
    RunFrame();
  };
  open();
  audio->PlayMusic(Music);
  for (int i = 0; i < 10; ++i) {
    audio->FadeOut(Music, 0.4f);
    open();
    // One frame of the 0.4 second fade has passed, so the music must have survived the change of
    // scene. The PlayMusic below then has to call the fade off.
    EXPECT_GT(Heard(Music), 0);
    audio->PlayMusic(Music);
    RunFor(2);
    EXPECT_EQ(Heard(Music), Full(Music));
  }
  // Eleven loads have each asked for a manager, and still a single root object is left.
  EXPECT_EQ(engine::World::Roots().size(), 1u);
  EXPECT_THAT(log, IsEmpty());
}

TEST_F(AudioManagerTest, OwnSourcesKeepTheirClip) {
  engine::Ref<AudioSource> own = SceneObject::Create("Own")->AddComponent<AudioSource>();
  audio->PlaySoundFromSource("coin", own, false);
  EXPECT_EQ(own->Clip()->Name, "coin");
  EXPECT_FLOAT_EQ(own->Volume(), Full("coin"));
  // With true as the last argument a clip the source already has stays; the call with false above
  // set both clip and volume.
  audio->PlaySoundFromSource("gem", own, true);
  EXPECT_EQ(own->Clip()->Name, "coin");
  audio->PlaySoundFromSource("nothing", own, true);
  EXPECT_THAT(log, ElementsAre("Sound namenothingnot found!"));
}

}  // namespace Orvo
