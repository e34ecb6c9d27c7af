namespace Fenwaith.Game;

/// <summary>
/// What the digits of a vehicle's ID say: in 10206, 2 is the nation and 6 the tier. An elite vehicle has the ID of its original plus 90.
/// </summary>
public readonly record struct VehicleNumber(int Id)
{
    private const int EliteOffset = 90, FirstModernId = 20000;

    public bool IsModern => Id > FirstModernId;
    public bool IsElite => Id % 100 > EliteOffset && !IsModern;

    /// <summary>ID of the vehicle that an elite vehicle is based on. The same ID for all others.</summary>
    public int OriginalId => IsElite ? Id - EliteOffset : Id;

    /// <summary>Tier from 1 to 10. The digit 0 stands for 10.</summary>
    public int Tier => Id % 10 is var digit and not 0 ? digit : 10;

    public TankNation Nation => NationDigit switch
    {
        2 => TankNation.Germany,
        3 => TankNation.US,
        _ => TankNation.Russia,
    };

    /// <summary>Section of the garage that shows and sells the vehicle. Null if the nation is unknown.</summary>
    public GarageEnum? Garage => NationDigit switch
    {
        _ when IsElite => GarageEnum.Elite,
        1 => GarageEnum.d01,
        2 => GarageEnum.d02,
        3 => GarageEnum.d03,
        _ => null,
    };

    private int NationDigit => Id / 100 % 10;
}
