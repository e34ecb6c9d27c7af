namespace Fenwaith.Content;

/// <summary>The announcer's lines and the music: files in the program, read when they are first needed.</summary>
public static class Recordings
{
    private const string PathPrefix = "RECORDINGS/";
    public const string HangarMusicPath = PathPrefix + "hangar";

    /// <param name="voice">Name of the voice in the player's settings.</param>
    public static string GetLinePath(string voice, string name) => $"{PathPrefix}{voice}/{name}";

    [Resource(PathPrefix)]
    internal static Sound? FindRecording(string path)
    {
        var name = path[PathPrefix.Length..].Replace('/', '.');
        var file = typeof(Recordings).Assembly.GetManifestResourceStream(typeof(Recordings), $"Files.Recordings.{name}.ogg");
        return file == null ? null : Sound.FromOggFile(name, file);
    }
}
