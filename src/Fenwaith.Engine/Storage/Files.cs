namespace Fenwaith.Engine;

/// <summary>The player's files, by simple names. If writing fails, the old version stays.</summary>
public static class Files
{
    /// <summary>Returns the newest version of a file, written or not, or null if it doesn't exist or can't be read.</summary>
    public static byte[]? Read(string name) => IsValidName(name) ? Storage.Writer?.Read(name) : null;

    /// <param name="bytes">New content. Don't change the array after this call, because it is written later.</param>
    public static void Write(string name, byte[] bytes)
    {
        if (IsValidName(name)) Storage.Writer?.Write(name, bytes);
    }

    public static void Delete(string name)
    {
        if (IsValidName(name)) Storage.Writer?.Write(name, bytes: null);
    }

    /// <summary>Whether a file has changes that are still to be written to disk.</summary>
    public static bool IsPending(string name) => Storage.Writer?.IsPending(name) == true;

    /// <summary>Whether any files can't be written, for example to a full disk. The game keeps trying.</summary>
    public static bool HasFailedWrites => Storage.Writer?.HasFailedWrites == true;

    /// <summary>Returns the name if it is free, or else appends the first number that makes it unique.</summary>
    public static string GetFreeName(string name) => Storage.Writer?.GetFreeName(name) ?? name;

    /// <summary>Waits until each pending file has been written or has failed.</summary>
    public static void Finish() => Storage.Writer?.Finish();

    private static bool IsValidName(string name)
    {
        if (name.Length is > 0 and < 100 && name[0] != '.' && name.All(IsAllowed)) return true;
        Log.Error($"\"{name}\" isn't a valid file name: use letters, digits, dots and dashes.");
        return false;

        static bool IsAllowed(char character) => char.IsAsciiLetterOrDigit(character) || character is '.' or '-' or '_';
    }
}
