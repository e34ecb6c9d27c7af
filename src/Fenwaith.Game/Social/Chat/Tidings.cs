namespace Fenwaith.Game;

/// <summary>Whether what the game tells the player is good for him. Each has a colour of its own in the chats.</summary>
public enum Tidings { Plain, Good, Bad }
