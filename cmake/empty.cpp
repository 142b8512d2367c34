// A library whose folder holds headers only.
