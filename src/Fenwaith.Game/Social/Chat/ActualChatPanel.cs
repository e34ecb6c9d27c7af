namespace Fenwaith.Game;

/// <summary>The tabs of the chat panel. A clan war has its own.</summary>
public enum ActualChatPanel { Public, Private, Platoon, Clan, Notification, BrigadeBattle }
