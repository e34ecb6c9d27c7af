namespace Fenwaith.Game;

/// <summary>The garages that the game offers.</summary>
public enum GarageEnum { Elite = 21, d01, d02, d03 }
