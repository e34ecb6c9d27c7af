namespace Fenwaith.Game;

/// <summary>All garages that the game can have. Only the last four have vehicles so far.</summary>
public enum GarageEnum
{
    DeutchWW2, UsWW2, RussiaWW2, NatoModern, RussiaModern, DeutchWW2EXP, RussiaWW2EXP, BritainWW2, BritainWW2EXP, UsWW2EXP,
    ACETanks, RussiaWW2TD, DeutchWW2TD, UsWW2TD, DeutchModern,
    none, Good, Neutral, Bad, Raider, Merc, Elite, d01, d02, d03,
}
