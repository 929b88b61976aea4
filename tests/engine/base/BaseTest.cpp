#include "engine/base/Delegate.h"
#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

namespace engine {
namespace {

ENUM(Fruit, int, None = -1, Apple = 0, Pear, Fig = 0x10, Kiwi, Flag = 1 << 6, AlsoPear = Pear)

struct Listener {
    std::string* heard;
    char name;
    Event<int>* event = nullptr;
    void Hear(int n) { heard->append({name, char('0' + n)}); }
    void HearOnce(int) {
        heard->push_back(name);
        event->Remove({this, &Listener::HearOnce});
    }
};

struct Base {
    int id = 1;
    FIELDS(Base, id)
};
struct Record : Base {
    std::string name = "n";
    float size = 2;
    FIELDS_WITH_BASE(Record, Base, name, size)
};

TEST(Delegate, EqualWhenMadeAnewForTheSameObjectAndMethod) {
    std::string heard;
    Listener a{&heard, 'a'}, b{&heard, 'b'};
    using D = Delegate<void(int)>;
    EXPECT_EQ(D(&a, &Listener::Hear), D(&a, &Listener::Hear));
    EXPECT_NE(D(&a, &Listener::Hear), D(&b, &Listener::Hear));
    EXPECT_NE(D(&a, &Listener::Hear), D(&a, &Listener::HearOnce));
    const D lambda = [](int) {};
    EXPECT_EQ(lambda, D(lambda));
    EXPECT_NE(lambda, D([](int) {}));
}

TEST(Event, MayChangeWhileItRuns) {
    std::string heard;
    Event<int> event;
    Listener once{&heard, 'x', &event}, a{&heard, 'a'}, b{&heard, 'b'};
    event += {&once, &Listener::HearOnce};
    event += {&a, &Listener::Hear};
    event += {&b, &Listener::Hear};
    event(1);
    event -= {&a, &Listener::Hear};
    event(2);
    EXPECT_EQ(heard, "xa1b1b2");
}

TEST(Enum, ReadsNamesAndValuesFromItsDeclaration) {
    EXPECT_EQ(EnumName(Fruit::Kiwi), "Kiwi");
    EXPECT_EQ(EnumName(Fruit(99)), "99");
    EXPECT_EQ(EnumName(Fruit::AlsoPear), "Pear"); // the first name wins
    EXPECT_EQ(EnumParse<Fruit>("Flag"), Fruit::Flag);
    EXPECT_EQ(EnumParse<Fruit>("-1"), Fruit::None);
    EXPECT_EQ(EnumParse<Fruit>("fig"), std::nullopt);
    EXPECT_EQ(EnumParseIgnoreCase<Fruit>("fig"), Fruit::Fig);
}

TEST(Fields, AreVisitedInOrderWithTheBaseFirst) {
    Record record;
    std::string keys;
    VisitFields(record, [&](const char* key, auto&) { keys += std::string(key) + " "; });
    EXPECT_EQ(keys, "id name size ");
}

TEST(OrderedMap, KeepsTheOrderOfEntry) {
    OrderedMap<std::string, int> map{{"z", 1}, {"a", 2}, {"m", 3}};
    map.Set("z", 9);
    map.Erase("a");
    map["b"] = 4;
    const OrderedMap<std::string, int> copy = map;
    std::string text;
    for (const auto& [key, value] : copy) text += key + std::to_string(value);
    EXPECT_EQ(text, "z9m3b4");
    EXPECT_EQ(*copy.Find("m"), 3);
    EXPECT_THROW(copy.Get("a"), KeyNotFound);
}

TEST(Value, IsAskedBackByExactKind) {
    const Value number = std::int32_t(5);
    EXPECT_TRUE(number.Is<std::int32_t>());
    EXPECT_THROW(number.As<std::int64_t>(), CastError);
    EXPECT_NE(number, Value(std::int64_t(5)));
    EXPECT_EQ(Value(true).ToText(), "True");
    const auto shared = std::make_shared<Record>();
    EXPECT_EQ(Value(shared).AsShared<Record>(), shared);
    EXPECT_FALSE(Value(shared).Is<Base>());
}

TEST(Log, LetsGoOfAListenerOnlyWhenNoThreadCallsIt) {
    struct {
        std::atomic<bool> isCalled = false, hasEnded = false;
        void Hear(const Log::Entry&) {
            isCalled = true;
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
            hasEnded = true;
        }
    } listener;
    const Delegate<void(const Log::Entry&)> hear{&listener, &decltype(listener)::Hear};
    Log::SetPrinted(false);
    Log::AddListener(hear);
    std::thread other([] { Log::Info("Hello"); });
    while (!listener.isCalled) std::this_thread::yield();
    Log::RemoveListener(hear);
    EXPECT_TRUE(listener.hasEnded);
    other.join();
}

} // namespace
} // namespace engine
