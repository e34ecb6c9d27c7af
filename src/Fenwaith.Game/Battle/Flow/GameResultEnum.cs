namespace Fenwaith.Game;

/// <summary>How a battle ended for the player.</summary>
public enum GameResultEnum { NA, Victory, Defeat, Draw, NetError, Retreat, ForfeitChallenger, ForfeitInviter }

/// <summary>The result of a battle as stored in the room, independent of the player's side.</summary>
public enum RoomGameResultEnum { VictoryA = 1, VictoryB, Draw, InGame }
