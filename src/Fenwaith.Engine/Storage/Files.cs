namespace Fenwaith.Engine;

/// <summary>
/// The files of the player, by plain names. Writing hands the bytes to the engine's own writer and returns at once; a crash or a full
/// disk leaves the version before.
/// </summary>
public static class Files
{
    /// <summary>The newest version, written to the disk or not; none when there is no such file.</summary>
    public static byte[]? Read(string name) => IsPlain(name) ? Storage.Writer?.Read(name) : null;

    /// <param name="bytes">They belong to the writer from now on.</param>
    public static void Write(string name, byte[] bytes)
    {
        if (IsPlain(name)) Storage.Writer?.Write(name, bytes);
    }

    public static void Delete(string name)
    {
        if (IsPlain(name)) Storage.Writer?.Write(name, bytes: null);
    }

    /// <summary>Whether the newest version is still on its way to the disk.</summary>
    public static bool IsWaiting(string name) => Storage.Writer?.IsWaiting(name) == true;

    /// <summary>
    /// Whether the disk takes nothing, being full or closed to the game. What it has refused is tried again until the game ends.
    /// </summary>
    public static bool AreRefused => Storage.Writer?.IsRefused == true;

    /// <summary>The name itself or, when there is such a file, the first one with a number behind it.</summary>
    public static string FreeName(string name) => Storage.Writer?.FreeName(name) ?? name;

    /// <summary>Waits until all is on the disk.</summary>
    public static void Finish() => Storage.Writer?.Finish();

    private static bool IsPlain(string name)
    {
        if (name.Length is > 0 and < 100 && name[0] != '.' && name.All(IsAllowed)) return true;
        Log.Error($"\"{name}\" is no name for a file: use letters, digits, dots and dashes.");
        return false;

        static bool IsAllowed(char letter) => char.IsAsciiLetterOrDigit(letter) || letter is '.' or '-' or '_';
    }
}
