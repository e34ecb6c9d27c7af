namespace Fenwaith.Game;

/// <summary>Kinds of upgrades.</summary>
public enum TankUpgradeEnum { FirePower, Protection, Mobility, ViewRange, Crew, Weapon, Missiles, Shield, Engine, Range, None }
