namespace Fenwaith.Game;

/// <summary>The first five come with every so many of something; the others are won in a battle.</summary>
public enum MedalType { Battles, Wins, Kills, TankCount, Damage, Executioner, AceGunner, TankKiller, Defender }
