/*
 * Enciphers bodies in many modes and expects Files to hand them back plain, then feeds it damaged
 * files, which must come through unchanged with a reason in the log. A last test decodes in four
 * threads at once, to show that calls of doDecode do not spoil each other's results.
 */
#include "Tests/Directories.h"
#include "Tests/Engine/EngineTest.h"
#include "Tests/Render/Encipher.h"

#include <thread>

class EncryptionTest : public EngineTest {
protected:
    EncryptionTest()
    {
        Files::singleton().setResourceRoots({kSampleDir + "resource"});
        Encryption::init();
    }
};

static constexpr char kText[] =
    "Baron Grumbold sulks again. He has counted the cheeses of Pennywold twice, and both "
    "times there was one fewer than he remembers eating.";

TEST_F(EncryptionTest, FilesComeAsTheyWereWhateverTheirMode)
{
    const Files& files = Files::singleton();
    // The single byte is shorter than every order that has entries, so it is at most xored.
    for (const std::string& body : {std::string(kText), std::string(1, 'x'), std::string(5000, '\0') + kText})
        for (uint32_t key = 0; key < 16; ++key)
            for (const uint32_t shuffle : {0x0u, 0x1u, 0x30u, 0xf4u, 0xffu})
                for (const uint32_t padding : {0x00u, 0x07u, 0x90u, 0xdau}) {
                    // Key in the low byte, shuffle above it, padding on top: 3, 0x30 and 0x07 give
                    // 0x073003.
                    const uint32_t mode = key | shuffle << 8 | padding << 16;
                    memoryFiles()["secret.xml"] = encipher(body, mode);
                    EXPECT_EQ(files.readText("secret.xml"), body) << std::hex << mode;
                    std::string& file = memoryFiles()["secret.xml"];
                    // One byte up and one down leave the sum as it was, so the head still counts
                    // as whole.
                    ++file[3], --file[15]; // tools write there what they like
                    EXPECT_EQ(files.readText("secret.xml"), body) << std::hex << mode;
                }
    EXPECT_EQ(log(), "");
}

TEST_F(EncryptionTest, WhatIsNoSoundFileStaysAsItIs)
{
    const std::string whole = encipher(kText, 0x114203);
    std::string otherSum = whole;
    // One up without one down: the sum no longer holds.
    ++otherSum[15];
    const struct {
        const char* name;
        std::string file;
        const char* why; // nothing: it is an ordinary file
    } cases[] = {
        {"an ordinary file", kText, ""},
        {"nothing", "", ""},
        {"a text that begins like one", "KWV is a village in Upper Soup",
         "it only begins like an enciphered file"},
        {"a head cut off", whole.substr(0, 15), "it only begins like an enciphered file"},
        {"a wrong sum", otherSum, "it only begins like an enciphered file"},
        {"no body", whole.substr(0, 48), "it has no body"},
    };
    for (const auto& c : cases) {
        memoryFiles()["odd"] = c.file;
        EXPECT_EQ(Files::singleton().readText("odd"), c.file) << c.name;
        // Each case expects its own line alone, so log() has to forget what it has handed out.
        EXPECT_EQ(log(), *c.why ? std::string("odd: not deciphered: ") + c.why + '\n' : "") << c.name;
    }
}

TEST_F(EncryptionTest, ManyThreadsReadAtOnce)
{
    const std::string file = encipher(kText, 0xda5f0f);
    std::vector<std::thread> threads;
    std::atomic<int> wrong = 0;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([&] {
            for (int round = 0; round < 200; ++round) {
                // doDecode works in place and changes length, so each round needs a fresh copy.
                std::string bytes = file;
                size_t length = bytes.size();
                Encryption::doDecode(reinterpret_cast<uint8_t*>(bytes.data()), length);
                wrong += bytes.substr(0, length) != kText;
            }
        });
    for (auto& thread : threads)
        thread.join();
    EXPECT_EQ(wrong, 0);
}
