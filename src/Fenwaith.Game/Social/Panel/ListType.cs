namespace Fenwaith.Game;

/// <summary>The lists in the chat panel. All of them contain players, except for the list of notifications.</summary>
public enum ListType { Finder, FriendList, BlackList, PrivateList, PlatoonList, ClanList, NotificationList, None }
