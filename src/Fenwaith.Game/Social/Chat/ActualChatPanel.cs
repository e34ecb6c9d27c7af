namespace Fenwaith.Game;

/// <summary>The tabs of the chat panel. Clan wars have a tab of their own.</summary>
public enum ActualChatPanel { Public, Private, Platoon, Clan, Notification, BrigadeBattle }
