#include "host/jni/JavaMachine.h"

#include "Platform/AppActivity.h"
#include "Shell/AppCallback.h"
#include "tests/EngineTest.h"

namespace {

class JavaMachineTest : public EngineTest
{
protected:
    JavaMachineTest()
    {
        // The lambdas' parameters and results make up the signatures under which the methods are
        // found.
        java.addClass("com/velmorax/PTOVIANE/AppActivity",
                      {{"greet", [](const std::string& name) { return "안녕, " + name; }},
                       {"buy",
                        [this](const std::string& item, int count, bool gift) {
                            story = item + " " + std::to_string(count) + (gift ? " as a gift" : "");
                        }},
                       {"isOpen", [] { return true; }},
                       {"memory", [] { return std::int64_t{1} << 40; }}});
        AppActivity::connect(java.machine());
    }
    // This runs before the members are destroyed, so AppActivity lets go of the machine while it
    // still exists.
    ~JavaMachineTest() override { AppActivity::connect(nullptr); }

    std::string story;
    host::JavaMachine java;
};

TEST_F(JavaMachineTest, FindsMethodsByNameAndSignature)
{
    EXPECT_EQ(AppActivity::text("greet", {"Mina"}), "안녕, Mina");
    AppActivity::call("buy", {"milk", 3, true});
    EXPECT_EQ(story, "milk 3 as a gift");
    EXPECT_TRUE(AppActivity::flag("isOpen"));
    // The value needs 41 bits; cut down to 32 it would be 0.
    EXPECT_EQ(AppActivity::number("memory"), std::int64_t{1} << 40);

    story.clear();
    // The name exists, but not with a single text as its argument. A wrong result type fails the
    // same way, and each kind of call then gives its own default: an empty text, false or -1.
    AppActivity::call("buy", {"milk"});
    EXPECT_EQ(story, "");
    EXPECT_EQ(AppActivity::text("isOpen"), "");
    EXPECT_FALSE(AppActivity::flag("greet"));
    EXPECT_EQ(AppActivity::number("absent"), -1);
    EXPECT_EQ(linesWith("buy(Ljava/lang/String;)V is missing."), 1);
    // The failed lookups above must have released their references as well.
    EXPECT_EQ(java.account(), host::JavaMachine::Account()) << "nothing is held any more";

    AppActivity::connect(nullptr);
    EXPECT_EQ(AppActivity::text("greet", {"Mina"}), "") << "no activity at all";
}

TEST_F(JavaMachineTest, KeepsAccountOfWhatIsHeld)
{
    JNIEnv* game = java.environment();
    const jstring text = game->NewStringUTF("hen");
    const char* characters = game->GetStringUTFChars(text, nullptr);
    EXPECT_STREQ(characters, "hen");
    // The string is one object, and its borrowed characters are counted apart as one text.
    EXPECT_EQ(java.account(), (host::JavaMachine::Account{.objects = 1, .texts = 1}));
    game->ReleaseStringUTFChars(text, characters);
    game->DeleteLocalRef(text);
    EXPECT_EQ(java.account(), host::JavaMachine::Account());
    // The reference is gone already; the machine counts this as a fault and carries on.
    game->DeleteLocalRef(text);
    EXPECT_EQ(java.account().faults, 1) << "let go twice";
}

TEST_F(JavaMachineTest, NamesWhatItLacks)
{
    // A function that the machine does not provide gives zero or null and writes its name to the
    // log.
    EXPECT_EQ(java.environment()->GetArrayLength(nullptr), 0);
    EXPECT_EQ(java.environment()->NewObject(nullptr, nullptr), nullptr);
    EXPECT_EQ(linesWith("The Java machine lacks GetArrayLength"), 1);
    EXPECT_EQ(linesWith("The Java machine lacks NewObject"), 1);
}

TEST_F(JavaMachineTest, EntriesDoNothingBeforeTheGameIsLoaded)
{
    java.call(Java_com_velmorax_PTOVIANE_AppCallback_msgFromNative, std::string("Hello"), true);
    java.call(Java_com_velmorax_PTOVIANE_AppCallback_quit);
    EXPECT_FALSE(Engine::isEnding());
    EXPECT_EQ(linesWith("msgFromNative called."), 1);
    // The text passed to the entry must be released even though there was no game to take it.
    EXPECT_EQ(java.account(), host::JavaMachine::Account());
}

} // namespace
