namespace Fenwaith.Game;

/// <summary>How a battle ended for the player.</summary>
public enum GameResultEnum { NA, Victory, Defeat, Draw, NetError, Retreat, ForfeitChallenger, ForfeitInviter }

/// <summary>How a battle ended, as stored in the room: which side has won.</summary>
public enum RoomGameResultEnum { VictoryA = 1, VictoryB, Draw, InGame }
