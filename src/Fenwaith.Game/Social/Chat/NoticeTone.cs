namespace Fenwaith.Game;

/// <summary>Whether a system message is good or bad news for the player. Each kind has its own colour in the chats.</summary>
public enum NoticeTone { Plain, Good, Bad }
