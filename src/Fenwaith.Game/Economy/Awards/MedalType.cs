namespace Fenwaith.Game;

/// <summary>The first five are awarded for a certain number of battles, victories and so on; the others are won in a battle.</summary>
public enum MedalType { Battles, Wins, Kills, TankCount, Damage, Executioner, AceGunner, TankKiller, Defender }
