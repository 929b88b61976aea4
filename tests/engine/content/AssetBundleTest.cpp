/*
 * Packs two small JSON files into a bundle and checks it both opened directly and fetched through
 * a local HTTP server. The fixture packs the bytes anew for each test, so the server's replies and
 * the checksums come from the same string. Fetching answers through a promise, and the tests run
 * frames until it settles. Fetched bundles are kept in a cache between calls, so the order of
 * fetches, cache checks and clearing within a test matters.
 */
#include "engine/content/AssetBundle.h"

#include "engine/content/DataAsset.h"
#include "engine/crypto/Gzip.h"
#include "engine/net/HttpServer.h"
#include "engine/object/Template.h"
#include "tests/Answers.h"
#include "tests/GameTest.h"
#include "tests/TemporaryFolder.h"

namespace engine {
namespace {

struct Emblem {
    std::string name;
    Color color;
    FIELDS(Emblem, name, color)
};
struct Emblems {
    std::vector<Emblem> all;
    FIELDS(Emblems, all)
};

class BundleTest : public GameTest {
protected:
    BundleTest() {
        // This object lives only until the constructor returns, so the tests work from the packed
        // bytes alone.
        const TemporaryFolder folder;
        Files::Write(folder.Path() / "templates/FromBundle.json", R"({"children": [{"name": "Leaf"}]})");
        Files::Write(folder.Path() / "data/Emblems.json",
                     R"({"all": [{"name": "sun", "color": "#ff0000"}]})");
        packed = AssetBundle::Pack(folder.Path());
    }
    // Gives up after 20,000 frames, so a promise that never settles fails the caller's next check
    // instead of hanging the run.
    void WaitFor(const Promise<AssetBundlePtr>& promise) {
        for (int i = 0; i < 20'000 && !promise.IsSettled(); ++i) {
            Frames(1);
            AwaitAnswers();
        }
    }
    std::string packed;
};

TEST_F(BundleTest, ContentIsThereWhileItIsLoaded) {
    auto bundle = std::make_shared<AssetBundle>("extra", packed);
    EXPECT_TRUE(Template::Exists("FromBundle"));
    const auto emblems = LoadDataAsset<Emblems>("Emblems");
    ASSERT_TRUE(emblems);
    EXPECT_EQ(emblems->all.at(0).color, (Color{1, 0, 0, 1}));
    // The asset keeps its own parsed data, so it stays readable after the bundle's files are gone.
    bundle.reset();
    EXPECT_FALSE(Template::Exists("FromBundle"));
    EXPECT_EQ(emblems->all.at(0).name, "sun");
}

TEST_F(BundleTest, IsFetchedOnceAndOnlyUndamaged) {
    std::atomic<int> asked = 0;
    HttpServer server([&](const HttpCall&) {
        ++asked;
        return HttpReply{200, packed};
    });
    // One more than the true checksum, so intact bytes are taken for damaged ones.
    BundleSource source{"extra", "1", server.Address() + "/extra", Crc32(packed) + 1};
    const auto damaged = FetchBundle(source);
    WaitFor(damaged);
    EXPECT_TRUE(damaged.IsRejected());
    EXPECT_FALSE(IsBundleCached("extra", "1"));

    source.crc = Crc32(packed);
    float progress = -1;
    const auto fetched = FetchBundle(source, [&](float done, std::int64_t) { progress = done; });
    WaitFor(fetched);
    EXPECT_TRUE(fetched.Value()->Has("templates/FromBundle.json"));
    EXPECT_GE(progress, 0);
    EXPECT_TRUE(FetchBundle(source).IsSettled()); // from this device
    // One request for the rejected download and one for the good one; the third fetch adds none.
    EXPECT_EQ(asked, 2);
    ClearBundleCache();
    EXPECT_FALSE(IsBundleCached("extra", "1"));
}

TEST_F(BundleTest, OneThatWasPackedBadlyIsRefusedEachTime) {
    const std::string bytes = "no bundle";
    HttpServer server([&](const HttpCall&) { return HttpReply{200, bytes}; });
    // The checksum matches here, so the bytes pass as undamaged and fail only when they are
    // opened. Both rounds have to be refused.
    for (const char* from : {"the server", "this device"}) {
        const auto none = FetchBundle({"extra", "1", server.Address() + "/extra", Crc32(bytes)});
        WaitFor(none);
        EXPECT_TRUE(none.IsRejected()) << from;
    }
}

TEST_F(BundleTest, NothingIsWrittenOutsideItsFolder) {
    // The index names one path that climbs out of its folder, followed by the single byte x.
    const std::string evil = Gzip("halcyra bundle 1\n[[\"../../evil\",1]]\nx");
    EXPECT_THROW(AssetBundle("evil", evil), FormatError);
    EXPECT_THROW(AssetBundle("cut", packed.substr(0, packed.size() / 2)), FormatError);
    // A bad name throws at the call itself; no promise comes back to be rejected.
    EXPECT_THROW(FetchBundle({"../evil", "1", "", 0}), ArgumentError);
}

} // namespace
} // namespace engine
