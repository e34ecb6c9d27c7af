using System.Collections.Concurrent;
using System.IO;
using System.Runtime.InteropServices;
using System.Threading;

namespace Fenwaith.Engine;

/// <summary>
/// Writes files on a background thread, so that no frame waits for the disk. Each new version is written to a second file, which replaces
/// the old one once it's complete. So there is a whole version at any moment.
/// </summary>
internal sealed partial class FileWriter : IDisposable
{
    private const int MillisecondsToRetry = 3000;

    /// <summary>
    /// How long to wait for a file that another program has locked. Reading waits longer, because without their file players would start
    /// from scratch. Quitting should take less.
    /// </summary>
    private const int SecondsToRead = 10, SecondsToWrite = 3;

    private const string NewEnding = ".new", UnreadableEnding = ".unreadable";

    private readonly string _folder;
    private readonly bool _isBroken;
    private readonly Thread _thread;

    /// <summary>
    /// New content of each file, or null to delete it. Files are written in the order of the calls, so that a key is saved before the file
    /// that needs it.
    /// </summary>
    private readonly OrderedDictionary<string, byte[]?> _waiting = [];

    private readonly ConcurrentQueue<string> _complaints = [];
    private readonly HashSet<string> _failed = [], _refused = [], _unreadable = [];
    private readonly Dictionary<string, long> _heldSince = [];
    private bool _isClosing;

    /// <param name="isBroken">Whether the folder is known to be read-only, so that failures aren't worth logging.</param>
    public FileWriter(string folder, bool isBroken)
    {
        (_folder, _isBroken) = (folder, isBroken);
        _thread = new Thread(Work) { Name = "files", IsBackground = true };
        _thread.Start();
    }

    /// <summary>Returns the newest version, even if it isn't on the disk yet.</summary>
    public byte[]? Read(string name)
    {
        lock (_waiting)
            if (_waiting.TryGetValue(name, out var waiting)) return waiting;
        var path = Path.Combine(_folder, name);
        try
        {
            return HeldFile.Use(SecondsLeftToRead(path), () =>
            {
                ForgetFree();
                return File.ReadAllBytes(path);
            });
        }
        catch (Exception error) when (error is FileNotFoundException or DirectoryNotFoundException) { return null; }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            lock (_waiting) _unreadable.Add(name);
            Log.Error($"{path} can't be read ({error.Message}). "
                + "The game continues without it, and keeps it next to the new one. Fix its permissions, and rename it back.");
            return null;
        }
    }

    /// <summary>
    /// How long to wait for a locked file. A program that locks one file for long often locks all of them. There is no window yet, so all
    /// locked files are waited for at the same time. One that is locked later gets the full time.
    /// </summary>
    private int SecondsLeftToRead(string path)
    {
        if (!HeldFile.IsHeld(path)) return SecondsToRead;
        var now = Environment.TickCount64;
        foreach (var held in Directory.GetFiles(_folder).Where(HeldFile.IsHeld)) _heldSince.TryAdd(held, now);
        var waited = (now - _heldSince.GetValueOrDefault(path, now)) / 1000;
        return (int)Math.Max(1, SecondsToRead - waited);
    }

    /// <summary>Starts the time anew for files that aren't locked any more. A virus scanner often comes twice.</summary>
    private void ForgetFree()
    {
        foreach (var free in _heldSince.Keys.Where(static held => !HeldFile.IsHeld(held)).ToArray()) _heldSince.Remove(free);
    }

    /// <param name="bytes">If it's null, the file is deleted.</param>
    public void Write(string name, byte[]? bytes)
    {
        lock (_waiting)
        {
            _waiting[name] = bytes; // of several waiting versions only the newest counts
            _failed.Remove(name);
            Monitor.PulseAll(_waiting);
        }
    }

    public bool IsWaiting(string name)
    {
        lock (_waiting) return _waiting.ContainsKey(name);
    }

    /// <summary>Whether the disk has refused something, which would be lost when the game ends.</summary>
    public bool IsRefused
    {
        get
        {
            lock (_waiting) return _refused.Count > 0;
        }
    }

    public string FreeName(string name)
    {
        var free = name;
        for (var number = 2; IsWaiting(free) || File.Exists(Path.Combine(_folder, free)); number++) free = $"{name}-{number}";
        return free;
    }

    /// <summary>Waits until everything is on the disk, or until it's clear that the disk refuses it.</summary>
    public void Finish()
    {
        lock (_waiting)
        {
            _failed.Clear();
            Monitor.PulseAll(_waiting);
            while (_waiting.Count > _failed.Count) Monitor.Wait(_waiting);
        }
        Complain();
    }

    /// <summary>Logs failures of the writer's thread. Called on the game's thread.</summary>
    public void Complain()
    {
        while (_complaints.TryDequeue(out var complaint)) Log.Error(complaint);
    }

    private void Work()
    {
        while (Next(out var name, out var bytes))
        {
            string? problem = null;
            try
            {
                var seconds = IsRefused ? 0 : SecondsToWrite; // wait in vain only once, or quitting would seem to hang
                HeldFile.Use(seconds, () =>
                {
                    if (bytes == null) File.Delete(Path.Combine(_folder, name));
                    else Replace(name, bytes);
                });
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException) { problem = error.Message; }
            Done(name, bytes, problem);
        }
    }

    private bool Next(out string name, out byte[]? bytes)
    {
        lock (_waiting)
        {
            while (_waiting.Count == _failed.Count)
            {
                (name, bytes) = ("", null);
                if (_isClosing) return false;
                if (!Monitor.Wait(_waiting, _failed.Count > 0 ? MillisecondsToRetry : Timeout.Infinite)) _failed.Clear();
            }
            (name, bytes) = _waiting.First(file => !_failed.Contains(file.Key));
            return true;
        }
    }

    private void Done(string name, byte[]? bytes, string? problem)
    {
        lock (_waiting)
        {
            var isNewest = ReferenceEquals(_waiting.GetValueOrDefault(name), bytes);
            if (problem == null)
            {
                _refused.Remove(name);
                if (isNewest) _waiting.Remove(name);
            }
            else
            {
                if (isNewest) _failed.Add(name);
                if (_refused.Add(name) && !_isBroken)
                    _complaints.Enqueue($"{Path.Combine(_folder, name)} was not saved: {problem} "
                        + "The previous version is kept, and the game will try again. Free some space, or fix the folder's permissions.");
            }
            Monitor.PulseAll(_waiting);
        }
    }

    private void Replace(string name, byte[] bytes)
    {
        var path = Path.Combine(_folder, name);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        Directory.CreateDirectory(_folder);
        using (var file = new FileStream(path + NewEnding, options))
        {
            file.Write(bytes);
            file.Flush(flushToDisk: true);
        }
        lock (_waiting) // keep a file that couldn't be read: it may be all that the player has
        {
            if (_unreadable.Contains(name) && File.Exists(path)) File.Move(path, Path.Combine(_folder, FreeName(name + UnreadableEnding)));
            _unreadable.Remove(name);
        }
        try { File.Move(path + NewEnding, path, overwrite: true); }
        catch (UnauthorizedAccessException error) when (OperatingSystem.IsWindows())
        {
            throw new IOException(error.Message, HeldFile.OnWindows); // this is how it reports a locked file
        }
        FlushFolder();
    }

    /// <summary>Flushes the folder too. After a power cut, the new file name must be there and not only the content.</summary>
    private void FlushFolder()
    {
        if (OperatingSystem.IsWindows()) return;
        var folder = Open(_folder, flags: 0);
        if (folder < 0) return;
        _ = Flush(folder);
        _ = Close(folder);
    }

    [LibraryImport("libc", EntryPoint = "open", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Open(string path, int flags);

    [LibraryImport("libc", EntryPoint = "fsync")]
    private static partial int Flush(int file);

    [LibraryImport("libc", EntryPoint = "close")]
    private static partial int Close(int file);

    public void Dispose()
    {
        Finish();
        lock (_waiting)
        {
            _isClosing = true;
            Monitor.PulseAll(_waiting);
        }
        _thread.Join();
    }
}
