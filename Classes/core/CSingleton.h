#pragma once

#include <type_traits>
#include <utility>

#include "engine/base/Object.h"

// Ends all that there are, the youngest first, so that the next game in this process begins as the first did.
void destroyAllSingletons();
// For what lives as long as a singleton and is no CSingleton: say so whenever it is made or changed.
void endWithSingletons(void (*end)());

// The one instance of a class, made at first use. After destoryInstance() the next use makes a fresh one, so that a
// table is read again: keep no pointer to its rows for longer than a login.
//
//   class designXML : public Object, public CSingleton<designXML> { … };
template <class T>
class CSingleton {
public:
    static T* getInstance() {
        if (!instance_) adopt(new T);
        return static_cast<T*>(instance_);
    }
    static T* getInstancePtr() { return getInstance(); }

    static void destoryInstance() {
        T* gone = static_cast<T*>(std::exchange(instance_, nullptr));
        if (!gone) return;
        if constexpr (std::is_base_of_v<Object, T>)
            gone->release();
        else
            delete gone;
    }

protected:
    // The first one made is the instance, also when a script makes it.
    CSingleton() {
        if (!instance_) adopt(this);
    }
    // For a class that has other objects beside its instance.
    struct OnlyOnRequest {};
    explicit CSingleton(OnlyOnRequest) {}
    CSingleton(const CSingleton&) = delete;
    CSingleton& operator=(const CSingleton&) = delete;
    ~CSingleton() {
        if (instance_ == this) instance_ = nullptr;
    }

private:
    static void adopt(CSingleton* made) {
        instance_ = made;
        endWithSingletons(&destoryInstance);
    }

    inline static CSingleton* instance_ = nullptr;
};
