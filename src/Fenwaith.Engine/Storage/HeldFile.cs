using System.IO;
using System.Threading;

namespace Fenwaith.Engine;

/// <summary>Handles files that another program has locked. Virus scanners and backups usually release them quickly.</summary>
internal static class HeldFile
{
    /// <summary>Error code for a locked file on Windows.</summary>
    public const int WindowsError = 32;

    /// <summary>Error code for a locked file on Linux.</summary>
    public const int LinuxError = 11;

    /// <summary>Error code for a locked file on macOS.</summary>
    public const int MacError = 35;

    private const int MillisecondsBetweenTries = 50;

    /// <summary>Retries an operation while the file is locked, up to the given time. Other errors are thrown immediately.</summary>
    public static T Use<T>(int seconds, Func<T> use)
    {
        var end = Environment.TickCount64 + seconds * 1000;
        while (true)
        {
            try { return use(); }
            catch (IOException error) when (IsLocked(error) && Environment.TickCount64 < end) { Thread.Sleep(MillisecondsBetweenTries); }
        }
    }

    public static void Use(int seconds, Action use) => Use(seconds, () =>
    {
        use();
        return true;
    });

    public static bool IsLocked(string path)
    {
        try
        {
            File.OpenRead(path).Dispose();
            return false;
        }
        catch (IOException error) { return IsLocked(error); }
        catch (UnauthorizedAccessException) { return false; }
    }

    public static bool IsLocked(IOException error) => (error.HResult & 0xFFFF) is WindowsError or LinuxError or MacError;
}
