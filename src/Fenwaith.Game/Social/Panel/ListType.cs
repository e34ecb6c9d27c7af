namespace Fenwaith.Game;

/// <summary>The lists of players that the messages know. The last two are none.</summary>
public enum ListType { Finder, FriendList, BlackList, PrivateList, PlatoonList, ClanList, NotificationList, None }
