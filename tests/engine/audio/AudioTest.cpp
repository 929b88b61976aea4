#include "engine/audio/AudioSource.h"
#include "engine/object/Object.h"
#include "engine/store/Files.h"
#include "tests/GameTest.h"

#include <SDL_mixer.h>

#include <fstream>

namespace engine {
namespace {

class AudioTest : public GameTest {
protected:
    AudioTest() {
        Files::SetContentFolder(DataFolder());
        std::filesystem::create_directories(DataFolder() / "sounds");
        std::ofstream file(DataFolder() / "sounds/half.wav", std::ios::binary);
        const auto number = [&](std::uint32_t value, int bytes) {
            for (int i = 0; i < bytes; ++i) file.put(char(value >> 8 * i));
        };
        constexpr std::uint32_t k_rate = 11025, k_length = k_rate; // half a second of 16 bits
        file << "RIFF";
        number(36 + k_length, 4);
        file << "WAVEfmt ";
        number(16, 4);
        number(1, 2), number(1, 2), number(k_rate, 4), number(k_rate * 2, 4), number(2, 2), number(16, 2);
        file << "data";
        number(k_length, 4);
        file << std::string(k_length, '\0');
    }
    AudioSource* source = Object::Create("speaker")->Add<AudioSource>();
};

TEST_F(AudioTest, EndsWithItsClipWhetherOrNotThereIsASoundCard) {
    source->clip = AudioClip::Load("half");
    ASSERT_TRUE(source->clip);
    EXPECT_NEAR(source->clip->Seconds(), 0.5f, 0.01f);
    source->Play(0.2f);
    Run(0.6f);
    EXPECT_TRUE(source->IsPlaying());
    source->Pause();
    Run(1);
    source->Resume();
    EXPECT_NEAR(source->Position(), 0.4f, 0.02f);
    Run(0.2f);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioTest, LoopsUntilItIsStopped) {
    source->clip = AudioClip::Load("half");
    source->loop = true;
    source->Play();
    Run(1.7f);
    EXPECT_NEAR(source->Position(), 0.2f, 0.03f);
    source->Owner()->SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioTest, AMissingClipIsReportedOnceAndPlaysNothing) {
    source->clip = AudioClip::Load("nowhere");
    AudioClip::Load("nowhere");
    source->Play();
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(LogText(), "There is no sound \"nowhere\"\n");
}

class MusicTest : public GameTest {};

TEST_F(MusicTest, TheNextTrackIsntStoppedByTheOneBefore) {
    auto* first = Object::Create("first")->Add<AudioSource>();
    auto* second = Object::Create("second")->Add<AudioSource>();
    first->clip = second->clip = AudioClip::Load("music_calm");
    ASSERT_TRUE(first->clip);
    EXPECT_GT(first->clip->Seconds(), 20);
    first->Play();
    second->Play();
    first->Stop();
    EXPECT_TRUE(Mix_PlayingMusic());
    second->Stop();
    EXPECT_FALSE(Mix_PlayingMusic());
}

} // namespace
} // namespace engine
