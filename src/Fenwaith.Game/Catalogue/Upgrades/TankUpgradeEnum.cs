namespace Fenwaith.Game;

/// <summary>Kinds of upgrades for vehicles and weapons.</summary>
public enum TankUpgradeEnum { FirePower, Protection, Mobility, ViewRange, Crew, Weapon, Missiles, Shield, Engine, Range, None }
