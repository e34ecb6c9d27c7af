namespace Fenwaith.Engine;

/// <summary>
/// The player's files, by simple names. Writing passes the data to a background thread and returns at once. After a crash or with a full
/// disk, the previous version is still there.
/// </summary>
public static class Files
{
    /// <summary>Returns the newest version, even if it isn't on the disk yet, or null if there is no such file.</summary>
    public static byte[]? Read(string name) => IsValidName(name) ? Storage.Writer?.Read(name) : null;

    /// <param name="bytes">They belong to the writer from now on, so don't change them.</param>
    public static void Write(string name, byte[] bytes)
    {
        if (IsValidName(name)) Storage.Writer?.Write(name, bytes);
    }

    public static void Delete(string name)
    {
        if (IsValidName(name)) Storage.Writer?.Write(name, bytes: null);
    }

    /// <summary>Whether the newest version isn't on the disk yet.</summary>
    public static bool IsPending(string name) => Storage.Writer?.IsPending(name) == true;

    /// <summary>
    /// Whether the disk refuses files, because it's full or the game has no permission. They are tried again until the game ends.
    /// </summary>
    public static bool HasFailedWrites => Storage.Writer?.HasFailedWrites == true;

    /// <summary>Returns the name or, if there is such a file, the name with the first free number behind it.</summary>
    public static string FreeName(string name) => Storage.Writer?.FreeName(name) ?? name;

    /// <summary>Waits until all files are on the disk.</summary>
    public static void Finish() => Storage.Writer?.Finish();

    private static bool IsValidName(string name)
    {
        if (name.Length is > 0 and < 100 && name[0] != '.' && name.All(IsAllowed)) return true;
        Log.Error($"\"{name}\" isn't a valid file name: use letters, digits, dots and dashes.");
        return false;

        static bool IsAllowed(char letter) => char.IsAsciiLetterOrDigit(letter) || letter is '.' or '-' or '_';
    }
}
