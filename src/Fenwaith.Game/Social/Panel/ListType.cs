namespace Fenwaith.Game;

/// <summary>The lists of players in the chat panel. The last two values aren't lists of players.</summary>
public enum ListType { Finder, FriendList, BlackList, PrivateList, PlatoonList, ClanList, NotificationList, None }
