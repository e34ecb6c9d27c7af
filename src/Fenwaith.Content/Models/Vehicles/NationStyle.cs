namespace Fenwaith.Content;

/// <summary>What tells the vehicles of a nation apart: their hulls, guns, feet, luggage and emblem.</summary>
internal abstract class NationStyle
{
    private static readonly NationStyle _russianStyle = new MossStyle(), _germanStyle = new SteelStyle(), _otherStyle = new SandStyle();

    public static NationStyle GetStyle(TankNation nation) => nation switch
    {
        TankNation.Russia => _russianStyle,
        TankNation.Germany => _germanStyle,
        _ => _otherStyle,
    };

    /// <summary>The golden line of elite vehicles. Null if the edges of their hulls are golden instead.</summary>
    public virtual ShoulderLine? ShoulderLine => null;

    public abstract CarHull CarHull { get; }
    public abstract GunBarrel GunBarrel { get; }
    public abstract ImmutableArray<EmblemShape> Emblem { get; }
    public abstract FootPrintEnum FootprintKind { get; }

    /// <summary>Whether three of the four toes point backwards, against the recoil of the guns.</summary>
    public virtual bool HasReverseFeet => false;

    public virtual bool HasHalfTracks => false;

    /// <summary>Height in metres at which luggage fits on the side of a tank without armour skirts.</summary>
    public abstract float TankLuggageHeight { get; }

    /// <summary>How much lower the roof of a robot's cabin is at the back, as a fraction of the cabin's height.</summary>
    public virtual float CabinRoofDrop => 0;

    /// <summary>Returns the cross-sections of a hull from its rear to its front.</summary>
    /// <param name="sharpness">How pointed the front is, from 0 (blunt) to 1 (sharp).</param>
    public abstract RelativeSection[] GetHullSections(float sharpness, bool isLowDetail);

    public abstract void AddBackLuggage(SurfaceDetails details, float width);
    public abstract void AddSideLuggage(SurfaceDetails details, float length);
}

/// <summary>A cross-section of a hull with its corners cut off, mostly in fractions of the hull's size.</summary>
/// <param name="Z">-0.5 is the rear end of the hull, and 0.5 its front end.</param>
/// <param name="Width">1 is the full width of the hull.</param>
/// <param name="Bottom">0 is the underside of the hull, and 1 its top.</param>
/// <param name="CutWidth">Width of the upper corners that are cut off, as a fraction of half this section's width.</param>
/// <param name="CutHeight">Height of the upper corners that are cut off, as a fraction of this section's height.</param>
/// <param name="BottomCut">Width and height of the lower corners that are cut off.</param>
internal readonly record struct RelativeSection(
    float Z, float Width, float Bottom, float Top, float CutWidth, float CutHeight, float BottomCut)
{
    public HullSection ToMetres(Vector3 hullSize)
    {
        var (halfWidth, height) = (hullSize.X / 2, hullSize.Y);
        var topCut = new Vector2(CutWidth * halfWidth * Width, CutHeight * height * (Top - Bottom));
        var bottomCut = new Vector2(BottomCut * halfWidth, BottomCut * height);
        return new(Z * hullSize.Z, halfWidth * Width, (Bottom - 0.5f) * height, (Top - 0.5f) * height, topCut, bottomCut);
    }
}

/// <summary>A golden line along the shoulder of an elite vehicle. Its measures are fractions of the hull's size.</summary>
internal readonly record struct ShoulderLine(float Height, float StartZ, float EndZ = 0.14f);

/// <summary>Where other parts meet the hull of an armoured car, in metres at scale 1.</summary>
/// <param name="BonnetSlope">Metres by which the bonnet falls for each metre of length.</param>
internal sealed record CarHull(float HeadlightZ, float BonnetStartZ, float BonnetSlope, float EmblemHeight, float LuggageHeight)
{
    /// <summary>Whether a spare tyre is at the back instead of luggage.</summary>
    public bool HasSpareTyre { get; init; }
}

/// <summary>The barrel of an ordinary gun.</summary>
/// <param name="RelativeRings">Rings from its rear to its muzzle: fractions of its length, and multiples of its radius.</param>
/// <param name="ColoredRingCount">Number of rings at the rear that have the vehicle's second colour.</param>
internal sealed record GunBarrel(ImmutableArray<Ring> RelativeRings, int ColoredRingCount);

/// <summary>One of the painted shapes of an emblem, which lie on top of each other.</summary>
/// <param name="IsCutOut">Whether the shape has the colour of the vehicle instead of the emblem's.</param>
internal readonly record struct EmblemShape(Vector2[] Outline, bool IsCutOut = false);
