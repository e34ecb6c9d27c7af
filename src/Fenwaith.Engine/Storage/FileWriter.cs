using System.Collections.Concurrent;
using System.IO;
using System.Runtime.InteropServices;
using System.Threading;

namespace Fenwaith.Engine;

/// <summary>
/// Writes files on a thread of its own, so that no frame waits for the disk. Each new version goes to a second file and takes the old
/// one's place only when all of it is on the disk: at no moment is there no whole version.
/// </summary>
internal sealed partial class FileWriter : IDisposable
{
    private const int MillisecondsToRetry = 3000;

    /// <summary>For a held file: whoever isn't given his own begins anew, so that is worth a wait. Quitting should take less.</summary>
    private const int SecondsToRead = 10, SecondsToWrite = 3;

    private const string NewEnding = ".new", UnreadableEnding = ".unreadable";

    private readonly string _folder;
    private readonly bool _isBroken;
    private readonly Thread _thread;

    /// <summary>
    /// What a file shall hold; none when it is to be deleted. First asked for, first written, so a key is there before what needs it.
    /// </summary>
    private readonly OrderedDictionary<string, byte[]?> _waiting = [];

    private readonly ConcurrentQueue<string> _complaints = [];
    private readonly HashSet<string> _failed = [], _refused = [], _unreadable = [];
    private readonly Dictionary<string, long> _heldSince = [];
    private bool _isClosing;

    /// <param name="isBroken">Nothing is expected to be saved, so no failure is worth a line.</param>
    public FileWriter(string folder, bool isBroken)
    {
        (_folder, _isBroken) = (folder, isBroken);
        _thread = new Thread(Work) { Name = "files", IsBackground = true };
        _thread.Start();
    }

    /// <summary>The newest version, on the disk or not.</summary>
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
                + "The game goes on without it and keeps it beside the new one; correct its permissions and give it its name back.");
            return null;
        }
    }

    /// <summary>
    /// Who holds one file for long often holds them all. They are waited for at the same time, since there is no window yet; one that is
    /// held only later has all its time.
    /// </summary>
    private int SecondsLeftToRead(string path)
    {
        if (!HeldFile.IsHeld(path)) return SecondsToRead;
        var now = Environment.TickCount64;
        foreach (var held in Directory.GetFiles(_folder).Where(HeldFile.IsHeld)) _heldSince.TryAdd(held, now);
        var waited = (now - _heldSince.GetValueOrDefault(path, now)) / 1000;
        return (int)Math.Max(1, SecondsToRead - waited);
    }

    /// <summary>A virus scanner often comes twice: the second time has nothing to do with the first.</summary>
    private void ForgetFree()
    {
        foreach (var free in _heldSince.Keys.Where(static held => !HeldFile.IsHeld(held)).ToArray()) _heldSince.Remove(free);
    }

    /// <param name="bytes">None: delete the file.</param>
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

    /// <summary>The disk has not taken something, which would be lost with the game.</summary>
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

    /// <summary>Waits until all is on the disk, or until it is clear that the disk does not take it.</summary>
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

    /// <summary>Failures happen on the writer's thread; the game hears of them on its own.</summary>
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
                var seconds = IsRefused ? 0 : SecondsToWrite; // one wait in vain is enough, or quitting would seem to hang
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
                        + "The version before stays, and saving is tried again; free some space or correct the folder's permissions.");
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
        lock (_waiting) // nobody knows what is in a file that could not be read: it may be all that a player has
        {
            if (_unreadable.Contains(name) && File.Exists(path)) File.Move(path, Path.Combine(_folder, FreeName(name + UnreadableEnding)));
            _unreadable.Remove(name);
        }
        try { File.Move(path + NewEnding, path, overwrite: true); }
        catch (UnauthorizedAccessException error) when (OperatingSystem.IsWindows())
        {
            throw new IOException(error.Message, HeldFile.OnWindows); // it says so when the old version is held
        }
        FlushFolder();
    }

    /// <summary>After a power cut the new name must be there too, not only the bytes.</summary>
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
