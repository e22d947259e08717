#pragma once

// One instance of T, made at first use. Deleting it in any way unregisters it.
template <class T>
class CSingleton {
public:
    static T* getInstancePtr() {
        if (!m_singleton) new T;  // the constructor registers it
        return m_singleton;
    }
    static void destoryInstance() { delete m_singleton; }
    static bool hasInstance() { return m_singleton; }

    CSingleton(const CSingleton&) = delete;
    CSingleton& operator=(const CSingleton&) = delete;

protected:
    CSingleton() { m_singleton = static_cast<T*>(this); }
    ~CSingleton() { m_singleton = nullptr; }

private:
    static inline T* m_singleton = nullptr;
};
