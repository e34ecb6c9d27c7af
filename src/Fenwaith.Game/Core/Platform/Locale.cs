namespace Fenwaith.Game;

/// <summary>The system's language, by its English name. Read only once per run.</summary>
public sealed class Locale
{
    private static Locale? _instance;

    static Locale() => GameHost.GameStarting += static () => _instance = null;

    public static Locale Instance => _instance ??= new();

    public string UserLanguage { get; set; } = GetSystemLanguage();

    public bool IsRussianVoices => UserLanguage is "Russian" or "Belarusian";

    public static string GetSystemLanguage() => Device.Language;
}
