#include "demo/server/People.h"

#include <algorithm>

const std::vector<Person>& people() {
    static const std::vector<Person> people{
        {20'001, "朱诺", 1, 620, {200'005, 200'022, 200'660, 200'662}},
        {20'002, "阿伦", 0, 540, {201'206, 200'030, 200'410, 200'412}},
        {20'003, "艾薇", 1, 430, {200'656, 200'022, 200'628, 200'399}},
        {20'004, "妮妮", 1, 320, {200'005, 200'335, 200'336, 200'627}},
        {20'005, "云雀", 0, 210, {200'034, 200'035, 200'073, 200'670}},
        {20'006, "可蕾", 1, 90, {200'656, 200'584, 200'654}},
    };
    return people;
}

const Person* findPerson(uint32_t id) {
    auto found = std::ranges::find(people(), id, &Person::id);
    return found == people().end() ? nullptr : &*found;
}
