namespace Fenwaith.Content;

/// <summary>
/// The design of a map: its terrain, scenery, light and weather. Positions are in metres from the south-western corner of the map, which is
/// 512 m wide and long: x points east, z north.
/// </summary>
public abstract class MapDesign
{
    public static readonly Vector2 Centre = new(Ground.Size / 2);

    public abstract Atmosphere Atmosphere { get; }
    public abstract MapSymmetry Symmetry { get; }

    /// <summary>Starting points, flags and other positions for battles. Null for maps without battles.</summary>
    public virtual BattlePositions? BattlePositions => null;

    /// <summary>Null if the air is clear.</summary>
    public virtual AirParticles? AirParticles => null;

    public virtual MapLiquid? Liquid => null;
    public virtual DebrisSettings? Debris => null;

    /// <summary>How much of the fog applies to the backdrop, from 0 to 1.</summary>
    public virtual float BackdropHaze => 0.5f;

    public abstract float GetHeight(float x, float z);

    /// <summary>Returns the colour of a triangle of the ground, given its centre and its normal.</summary>
    public abstract Color GetGroundColor(Vector3 position, Vector3 normal);

    /// <summary>Returns the colour and the glow of the liquid's surface. Only maps with a liquid need it.</summary>
    public virtual (Color Color, float Glow) GetLiquidColor(float x, float z) => default;

    public abstract void PlaceScenery(Scenery scenery);

    /// <summary>Creates props that react to vehicles and shells. Each is placed twice, once in each half of the map.</summary>
    public virtual IEnumerable<ReactiveProp> CreateReactiveProps() => [];

    public virtual void AddMovingScenery(Node map, Terrain terrain) { }

    /// <summary>Adds the mountains and clouds beyond the edge of the map. The origin is the centre of the map.</summary>
    public abstract void AddBackdrop(MeshBuilder mesh);

    public Picture MinimapImage => MapParts.Get(this).MinimapImage;

    /// <summary>Builds all meshes and textures in advance. It takes a while, but doesn't need a scene.</summary>
    public void PrepareMap()
    {
        MapParts.Get(this);
        Backdrop.Prepare(this);
    }

    public Node BuildMap()
    {
        Atmosphere.Current = Atmosphere;
        return new MapBuilder(this, MapParts.Get(this)).BuildMap();
    }
}
