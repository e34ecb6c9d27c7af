namespace Fenwaith.Game;

/// <summary>Writes a message to the log, optionally followed by a value in single quotes.</summary>
public static class FWDebug
{
    public static bool IsActive => true;
    public static bool IsActiveRuntime => DebugOptions.LogsPrices;

    public static void Log(string message) => Engine.Log.Info(message);
    public static void Log(string message, string? value) => Log(FormatMessage(message, value));
    public static void Log(string message, int value) => Log(FormatMessage(message, value));
    public static void Log(string message, float value) => Log(FormatMessage(message, value));
    public static void Log(string message, bool value) => Log(FormatMessage(message, value));
    public static void Log(string message, Vector2 value) =>
        Log(FormatMessage(message, string.Create(CultureInfo.InvariantCulture, $"({value.X:F1}, {value.Y:F1})")));
    public static void Log(string message, Vector3 value) =>
        Log(FormatMessage(message, string.Create(CultureInfo.InvariantCulture, $"({value.X:F1}, {value.Y:F1}, {value.Z:F1})")));

    public static void LogWarning(string message) => Engine.Log.Warn(message);
    public static void LogWarning(string message, string? value) => LogWarning(FormatMessage(message, value));
    public static void LogWarning(string message, bool value) => LogWarning(FormatMessage(message, value));
    public static void LogWarning(string message, int value) => LogWarning(FormatMessage(message, value));

    public static void LogError(string message) => Engine.Log.Error(message);
    public static void LogError(string message, string? value)
    {
        LogError(FormatMessage(message, value));
        if (IsActiveRuntime) ChatRoomScreen.Instance?.AddChatMessageToList(FormatMessage(message, value));
    }

    public static void LogRuntime(string message) => Engine.Log.Info(message);

    private static string FormatMessage(string message, object? value) =>
        string.Create(CultureInfo.InvariantCulture, $"{message} '{value}'");
}
