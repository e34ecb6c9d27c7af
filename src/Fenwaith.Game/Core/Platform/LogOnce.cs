namespace Fenwaith.Game;

/// <summary>Logs each message only the first time it occurs. For messages that would otherwise be logged in every frame.</summary>
public static class LogOnce
{
    private static readonly HashSet<string> _loggedMessages = [];

    static LogOnce() => GameHost.GameStarting += _loggedMessages.Clear;

    public static void Info(string message)
    {
        if (_loggedMessages.Add(message)) Log.Info(message);
    }

    public static void Warn(string message)
    {
        if (_loggedMessages.Add(message)) Log.Warn(message);
    }

    public static void Error(string message)
    {
        if (_loggedMessages.Add(message)) Log.Error(message);
    }

    /// <summary>Returns a component that every scene of this kind should have, and logs an error if it is missing.</summary>
    internal static T? OrLogError<T>(this T? component, string message) where T : Component
    {
        if (component == null) Error(message);
        return component;
    }
}
