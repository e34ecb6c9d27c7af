namespace Fenwaith.Game;

/// <summary>Kinds of medals. The first five are awarded for total battles, victories and so on, the others for a single battle.</summary>
public enum MedalType { Battles, Wins, Kills, TankCount, Damage, Executioner, AceGunner, TankKiller, Defender }
