namespace Fenwaith.Game;

/// <summary>How a battle ended for the player.</summary>
public enum GameResultEnum { NA, Victory, Defeat, Draw, NetError, Retreat, ForfeitChallenger, ForfeitInviter }

/// <summary>The result of a battle as stored in the room. It doesn't depend on the player's team.</summary>
public enum RoomGameResultEnum { VictoryA = 1, VictoryB, Draw, InGame }
