namespace Fenwaith.Platform;

/// <summary>The machine can't show the game. The message tells the player what to do.</summary>
public sealed class NoWindowException(string message) : Exception(message);
