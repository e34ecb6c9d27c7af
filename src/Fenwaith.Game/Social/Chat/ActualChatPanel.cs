namespace Fenwaith.Game;

/// <summary>The tabs of the chat panel.</summary>
public enum ActualChatPanel { Public, Private, Platoon, Clan, Notification, BrigadeBattle }
