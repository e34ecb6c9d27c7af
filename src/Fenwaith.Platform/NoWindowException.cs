namespace Fenwaith.Platform;

/// <summary>The game can't open a window on this computer. The message tells the player what to do.</summary>
public sealed class NoWindowException(string message) : Exception(message);
