// For libraries that are headers only.
