namespace Fenwaith.Game;

/// <summary>What can be upgraded.</summary>
public enum TankUpgradeEnum { FirePower, Protection, Mobility, ViewRange, Crew, Weapon, Missiles, Shield, Engine, Range, None }
