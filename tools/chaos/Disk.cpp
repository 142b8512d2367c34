/*
 * Replaces the C library's file calls and clock_gettime for the whole program, so that changes
 * below Disk::Folder can be refused, counted against Room or ended by SIGKILL. Open marks each
 * descriptor in ours for the later calls by descriptor, while calls by path compare its beginning.
 * Writes and cuts first put the old content into waitedFor, from which LosePower makes up what is
 * left on the disk. The replaced functions reach the system through syscall, because calling them
 * by name would end up here again.
 */
#include "Disk.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <sys/statfs.h>
#include <sys/statvfs.h>
#include <sys/syscall.h>
#include <sys/uio.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cerrno>
#include <climits>
#include <csignal>
#include <cstdarg>
#include <cstdio>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <map>
#include <random>
#include <string>
#include <string_view>

// These take the place of the system's own functions in this program, also for the libraries that it uses.

namespace {

// Open sets the entry anew each time, true or false, since the system reuses the numbers of closed
// files. Descriptors from 4096 on count as foreign.
std::array<std::atomic<bool>, 4096> ours;  // files of the folder, by descriptor

bool IsOurs(int file) {
  return file >= 0 && file < static_cast<int>(ours.size()) && ours[static_cast<size_t>(file)];
}
// Compares the text as given, so a relative path doesn't match an absolute Folder.
bool IsOurs(const char* path) {
  const std::string& folder = Disk::Instance().Folder;
  return !folder.empty() && std::string_view(path).starts_with(folder);
}

int Refuse(int reason) {
  errno = reason;
  return -1;
}

// True at the change that ends the process.
bool IsLast() {
  Disk& disk = Disk::Instance();
  // With 3, two changes pass and the third returns true; at 0 nothing is counted.
  return disk.ChangesUntilKill > 0 && --disk.ChangesUntilKill == 0;
}
void Kill() {
  // SIGKILL can't be caught and runs no destructors, so whatever must still happen belongs in
  // BeforeKill.
  if (Disk::Instance().BeforeKill) Disk::Instance().BeforeKill();
  raise(SIGKILL);
}
void EndIfLast() {
  if (IsLast()) Kill();
}

// A file that isn't there counts as 0 bytes, so removing or replacing it gives back no room.
int64_t SizeOf(const char* path) {
  struct stat about{};
  return stat(path, &about) == 0 ? about.st_size : 0;
}
int64_t SizeOf(int file) {
  struct stat about{};
  return fstat(file, &about) == 0 ? about.st_size : 0;
}

// What the files had when somebody last waited for them, if they have changed since.
struct OldFile {
  std::string Content;
  bool IsCut = false;  // then it is there as it was, or nothing of it
};
// By inode, so that a file keeps its entry through a rename and its descriptors share one.
std::map<ino_t, OldFile> waitedFor;

std::string ContentOf(int file, int64_t size) {
  std::string content(static_cast<size_t>(size), '\0');
  const ssize_t read = pread(file, content.data(), content.size(), 0);
  content.resize(static_cast<size_t>(std::max<ssize_t>(read, 0)));
  return content;
}

// Must run before the change itself. Only the first change since the last fsync stores content; a
// later one would store what is already new, so it can only set IsCut.
void KeepOld(int file, bool isCut) {
  struct stat about{};
  if (fstat(file, &about) != 0) return;
  if (auto found = waitedFor.find(about.st_ino); found != waitedFor.end()) {
    found->second.IsCut |= isCut;
    return;
  }
  // Read through this very descriptor: closing another one would take back the process's locks on the file.
  waitedFor[about.st_ino] = {ContentOf(file, about.st_size), isCut};
}

// Another file may get its number.
void ForgetOld(const char* path) {
  struct stat about{};
  if (lstat(path, &about) == 0) waitedFor.erase(about.st_ino);
}

int Open(const char* path, int flags, mode_t mode) {
  const bool isOurs = IsOurs(path);
  if (isOurs && Disk::Instance().IsClosed && (flags & (O_WRONLY | O_RDWR | O_CREAT))) return Refuse(EACCES);
  const int file = static_cast<int>(syscall(SYS_openat, AT_FDCWD, path, flags, mode));
  if (file >= 0 && file < static_cast<int>(ours.size())) ours[static_cast<size_t>(file)] = isOurs;
  return file;
}

// Only bytes beyond the end cost room: 100 bytes at 4000 in a file of 4050 take 50. Refused writes
// return before IsLast, so they don't count as changes.
ssize_t Write(int file, const void* bytes, size_t size, off_t at) {
  Disk& disk = Disk::Instance();
  if (IsOurs(file)) {
    if (disk.IsClosed) return Refuse(EROFS);
    const int64_t growth = std::max<int64_t>(at + static_cast<int64_t>(size) - SizeOf(file), 0);
    if (growth > disk.Room) return Refuse(ENOSPC);
    disk.Room -= growth;
    KeepOld(file, false);
    if (IsLast()) {
      // A killed process leaves whole pages, or nothing.
      const off_t half = (at + static_cast<off_t>(size) / 2) / 4096 * 4096;
      // 16384 bytes at 0 give a half of 8192, so two of four pages are written; 4096 bytes at 4096
      // give 4096 again, so none.
      if (half > at) syscall(SYS_pwrite64, file, bytes, half - at, at);
      Kill();
    }
  }
  return syscall(SYS_pwrite64, file, bytes, size, at);
}

int Truncate(int file, off_t size) {
  Disk& disk = Disk::Instance();
  if (IsOurs(file)) {
    if (disk.IsClosed) return Refuse(EROFS);
    EndIfLast();
    // Cutting 10000 bytes to 4096 gives back 5904. The size must be read before the call changes
    // it.
    disk.Room += SizeOf(file) - size;
    KeepOld(file, true);
  }
  return static_cast<int>(syscall(SYS_ftruncate, file, size));
}

// Goes through Open, so that the stream's descriptor is marked in ours.
FILE* OpenStream(const char* path, const char* mode) {
  const bool adds = strchr(mode, '+');
  int flags = adds ? O_RDWR : *mode == 'r' ? O_RDONLY : O_WRONLY;
  if (*mode != 'r') flags |= O_CREAT | (*mode == 'w' ? O_TRUNC : O_APPEND);
  const int file = Open(path, flags | O_CLOEXEC, 0666);
  return file < 0 ? nullptr : fdopen(file, mode);
}

// Blocks of one byte make Room itself the number of free blocks. The real call only serves to fail
// for a path that can't be looked up.
int Space(const char* path, struct statvfs* about) {
  struct statfs there{};
  if (syscall(SYS_statfs, path, &there) != 0) return -1;
  *about = {.f_bsize = 1, .f_frsize = 1};
  about->f_blocks = Disk::Endless;
  about->f_bfree = about->f_bavail = static_cast<fsblkcnt_t>(Disk::Instance().Room);
  return 0;
}

int Unlink(const char* path) {
  if (IsOurs(path)) {
    if (Disk::Instance().IsClosed) return Refuse(EACCES);
    EndIfLast();
    // Size and inode are looked up by name, so both steps come before the unlink.
    Disk::Instance().Room += SizeOf(path);
    ForgetOld(path);
  }
  return static_cast<int>(syscall(SYS_unlink, path));
}

}  // namespace

Disk& Disk::Instance() {
  static Disk disk;
  return disk;
}

// Needs the waitedFor of the process that made the changes, as that lives in memory. It writes by
// syscall, which neither takes Room nor counts as a change.
void Disk::LosePower(uint64_t luck) {
  constexpr size_t Page = 4096;
  std::mt19937_64 random(luck);
  for (const auto& entry : std::filesystem::recursive_directory_iterator(Folder)) {
    if (!entry.is_regular_file()) continue;
    const int file = static_cast<int>(syscall(SYS_openat, AT_FDCWD, entry.path().c_str(), O_RDWR, 0));
    struct stat about{};
    fstat(file, &about);
    if (const auto found = waitedFor.find(about.st_ino); found != waitedFor.end()) {
      auto [old, isCut] = found->second;
      std::string content = ContentOf(file, about.st_size);
      // After a cut, the whole old file is back half the time. Otherwise the length is the present
      // one or 0, and pages drawn as old are zeros.
      if (isCut && random() % 2) {
        content = old;
      } else {
        if (isCut) old.clear();
        // Either length may survive: with one old page and three new ones, 4096 or 12288 bytes are
        // left, and in the longer file the second and third are each new or zeros.
        content.resize(random() % 2 ? content.size() : old.size());
        // Equal lengths keep each page at its offset; replace would throw for an offset beyond the
        // end of old.
        old.resize(content.size());
        for (size_t at = 0; at < content.size(); at += Page) {
          if (random() % 2) content.replace(at, Page, old, at, Page);
        }
      }
      syscall(SYS_ftruncate, file, content.size());
      syscall(SYS_pwrite64, file, content.data(), content.size(), 0);
    }
    close(file);
  }
}

extern "C" {

int open(const char* path, int flags, ...) {
  va_list rest;
  va_start(rest, flags);
  // The caller passes a mode only with O_CREAT; reading one that isn't there would be undefined.
  const mode_t mode = flags & O_CREAT ? va_arg(rest, mode_t) : 0;
  va_end(rest);
  return Open(path, flags, mode);
}
int open64(const char* path, int flags, ...) {
  va_list rest;
  va_start(rest, flags);
  const mode_t mode = flags & O_CREAT ? va_arg(rest, mode_t) : 0;
  va_end(rest);
  return Open(path, flags, mode);
}
ssize_t pwrite(int file, const void* bytes, size_t size, off_t at) {
  return Write(file, bytes, size, at);
}
ssize_t pwrite64(int file, const void* bytes, size_t size, off64_t at) {
  return Write(file, bytes, size, at);
}
// Streams of the C++ library, which writes pictures with them.
FILE* fopen(const char* path, const char* mode) {
  return OpenStream(path, mode);
}
FILE* fopen64(const char* path, const char* mode) {
  return OpenStream(path, mode);
}
// Foreign files go straight on, as pipes and terminals have no position. For the others pwrite
// leaves the position alone, so it is moved here by what was written.
ssize_t write(int file, const void* bytes, size_t size) {
  if (!IsOurs(file)) return syscall(SYS_write, file, bytes, size);
  const off_t at = lseek(file, 0, SEEK_CUR);
  const ssize_t written = Write(file, bytes, size, at);
  if (written > 0) lseek(file, at + written, SEEK_SET);
  return written;
}
ssize_t writev(int file, const iovec* pieces, int count) {
  ssize_t written = 0;
  for (int i = 0; i < count; ++i) {
    const ssize_t size = write(file, pieces[i].iov_base, pieces[i].iov_len);
    // If the second of two pieces of 100 and 200 bytes is refused, the answer is 100, like a short
    // write.
    if (size < 0) return written > 0 ? written : size;
    written += size;
  }
  return written;
}
int statvfs(const char* path, struct statvfs* about) noexcept {
  return Space(path, about);
}
int statvfs64(const char* path, struct statvfs64* about) noexcept {
  return Space(path, reinterpret_cast<struct statvfs*>(about));
}
int ftruncate(int file, off_t size) noexcept {
  return Truncate(file, size);
}
int ftruncate64(int file, off64_t size) noexcept {
  return Truncate(file, size);
}
int unlink(const char* path) noexcept {
  return Unlink(path);
}
int unlinkat(int folder, const char* name, int flags) noexcept {
  if (flags & AT_REMOVEDIR) return static_cast<int>(syscall(SYS_unlinkat, folder, name, flags));
  char path[PATH_MAX] = "";
  const std::string link = "/proc/self/fd/" + std::to_string(folder);
  // The link gives the folder's full path, which IsOurs needs. For AT_FDCWD there is no such link,
  // and the name is used as it is, relative to the current folder.
  if (*name == '/' || readlink(link.c_str(), path, sizeof path - 1) < 0) return Unlink(name);
  return Unlink((std::string(path) + "/" + name).c_str());
}
int remove(const char* path) noexcept {
  if (Unlink(path) == 0) return 0;
  return errno == EISDIR ? rmdir(path) : -1;
}
// Only the replaced file is forgotten. The moved one keeps its inode and so its entry, and can
// still lose pages that were never waited for.
int rename(const char* from, const char* to) noexcept {
  if (IsOurs(to)) {
    if (Disk::Instance().IsClosed) return Refuse(EACCES);
    EndIfLast();
    Disk::Instance().Room += SizeOf(to);
    ForgetOld(to);
  }
  return static_cast<int>(syscall(SYS_rename, from, to));
}
int access(const char* path, int rights) noexcept {
  if (IsOurs(path) && Disk::Instance().IsClosed && (rights & W_OK)) return Refuse(EACCES);
  return static_cast<int>(syscall(SYS_access, path, rights));
}
// What is written is kept by the system, however the process ends; only a loss of power makes a difference.
int fsync(int file) {
  if (!IsOurs(file)) return 0;
  // Comes before the erase, so that BeforeKill still finds the old content on record.
  EndIfLast();
  struct stat about{};
  if (fstat(file, &about) == 0) waitedFor.erase(about.st_ino);
  return 0;
}
int fdatasync(int file) {
  return fsync(file);
}
int clock_gettime(clockid_t clock, timespec* now) noexcept {
  const int result = static_cast<int>(syscall(SYS_clock_gettime, clock, now));
  // Only the calendar time is shifted; durations measured with the monotonic clock stay true.
  if (clock == CLOCK_REALTIME) now->tv_sec += Disk::Instance().ClockAhead;
  return result;
}
}
