#pragma once

#include <jni.h>

#include <string>

// For the functions that Java calls: its texts to and from UTF-8.
namespace jni {

std::string fromJava(JNIEnv* env, jstring text);  // "" for null
jstring toJava(JNIEnv* env, const std::string& text);

// What the app calls its assets: on Android its AssetManager, elsewhere the name of a folder as a String.
void setAssets(JNIEnv* env, jobject assets);

}  // namespace jni
