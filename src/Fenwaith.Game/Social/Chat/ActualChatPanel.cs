namespace Fenwaith.Game;

/// <summary>The tabs of the messages. A clan war has one of its own.</summary>
public enum ActualChatPanel { Public, Private, Platoon, Clan, Notification, BrigadeBattle }
