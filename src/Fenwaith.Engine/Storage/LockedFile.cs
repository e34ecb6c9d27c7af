namespace Fenwaith.Engine;

/// <summary>Handles files that another program has locked, such as a virus scanner.</summary>
internal static class LockedFile
{
    public const int WindowsLockError = 32, LinuxLockError = 11, MacLockError = 35;

    private const int RetryMilliseconds = 50;

    /// <summary>Retries an operation while the file is locked, up to the given time. Other errors are thrown immediately.</summary>
    public static T RetryWhileLocked<T>(int timeoutSeconds, Func<T> operation)
    {
        var deadline = Environment.TickCount64 + timeoutSeconds * 1000;
        while (true)
        {
            try { return operation(); }
            catch (IOException error) when (IsLocked(error) && Environment.TickCount64 < deadline)
            {
                System.Threading.Thread.Sleep(RetryMilliseconds);
            }
        }
    }

    public static void RetryWhileLocked(int timeoutSeconds, Action operation) => RetryWhileLocked(timeoutSeconds, () =>
    {
        operation();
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

    public static bool IsLocked(IOException error) =>
        (error.HResult & 0xFFFF) is WindowsLockError or LinuxLockError or MacLockError;
}
