namespace Fenwaith.Game;

/// <summary>Whether a system message is good, bad or neutral for the player. This determines its colour in the chat.</summary>
public enum NoticeTone { Neutral, Good, Bad }
