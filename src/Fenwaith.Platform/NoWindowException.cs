namespace Fenwaith.Platform;

/// <summary>Thrown if the game can't open a window on this computer. The message tells the player what to do.</summary>
public sealed class NoWindowException(string message) : Exception(message);
