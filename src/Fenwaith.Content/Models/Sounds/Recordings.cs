namespace Fenwaith.Content;

/// <summary>The announcer's lines and the music: files that are embedded in the program, and read when they are first needed.</summary>
public static class Recordings
{
    private const string Start = "RECORDINGS/";
    public const string HangarMusic = Start + "hangar";

    /// <param name="voice">Name of the voice in the player's settings.</param>
    public static string GetLinePath(string voice, string name) => $"{Start}{voice}/{name}";

    [Resource(Start)]
    internal static Sound? Find(string path)
    {
        var name = path[Start.Length..].Replace('/', '.');
        var file = typeof(Recordings).Assembly.GetManifestResourceStream(typeof(Recordings), $"Files.Recordings.{name}.ogg");
        return file == null ? null : Sound.FromOggFile(name, file);
    }
}
