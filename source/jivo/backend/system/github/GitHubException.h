/*
 * Error answer of the API as an exception: its message combines both texts for display, while the
 * fields keep them apart for code that handles it.
 */
#pragma once

#include "runtime/Exception.h"

namespace jivo::backend::system::github {

class GitHubException : public Exception {
 public:
  String apiMessage;
  String documentationUrl;

  void construct(const String& apiMessage, const String& documentationUrl) {
    Exception::construct("[GitHubException] "_s + apiMessage + " (Check "_s + documentationUrl + ")"_s);
    this->apiMessage = apiMessage;
    this->documentationUrl = documentationUrl;
  }
};

}  // namespace jivo::backend::system::github
