/*
 * Checks that a picture's size can be told from encoded PNG and JPEG bytes, and that cut, odd or
 * foreign bytes give no result instead of a wrong size.
 */
#include "engine/draw/gpu/ImageHead.h"
#include "engine/draw/gpu/Image.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(ImageHeadTest, TellsTheSizeOfAPictureBeforeItIsRead) {
    const Image image(370, 21, {1, 0.5f, 0, 1});
    for (const std::string& bytes : {image.EncodePng(), image.EncodeJpeg()}) {
        const auto head = ImageHead::Read(bytes);
        ASSERT_TRUE(head);
        EXPECT_EQ(head->width, 370);
        EXPECT_EQ(head->height, 21);
        // A PNG holds its width in bytes 16 to 19, so the first 18 bytes end in the middle of it.
        EXPECT_FALSE(ImageHead::Read(std::string_view(bytes).substr(0, 18)));
    }
    std::string odd = image.EncodeJpeg();
    odd.insert(2, "\xff\xd0", 2); // it has no length, so what follows would hide the size
    EXPECT_FALSE(ImageHead::Read(odd));
    EXPECT_FALSE(ImageHead::Read("GIF89a and more, so that it is long enough"));
}

} // namespace
} // namespace engine
