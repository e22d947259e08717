#pragma once

#include <string>

// What a function body of a script returns, as text, or its error.
//   EXPECT_EQ(evaluate("return 1 + 1, nil"), "2 nil");
std::string evaluate(const std::string& body);
