namespace Fenwaith.Content;

/// <summary>Builds the managers of battle effects, with the templates that they spawn.</summary>
public static class BattleEffects
{
    private static readonly Color _straw = 0xE2BE6A, _wood = 0x9C7448, _sack = 0xB9A27C;

    // Better rockets burn hotter and leave paler smoke.
    private static readonly ImmutableArray<Color> _flares = [0xFFB050, 0xFFD070, 0xFFE8A8, 0xFFF6E0];
    private static readonly ImmutableArray<Color> _smokes = [0xD2CBC2, 0xE0DBD4, 0xEEEAE5, 0xFCFBF9];

    public static Node Managers() => new("Managers")
    {
        new Node("ExploManager")
        {
            new ExplosionManager
            {
                tankDeathExplo = new(() => HitTemplates.Blast(Effects.Explosion(2.8f), seconds: 3, power: 200000)),
                haystackExplo = Breaking(1.2f, _straw, _straw.Shade(0.8f)),
                fenceExplo = Breaking(0.8f, _wood),
                plankExplo = Breaking(0.8f, _wood),
                sandbagsExplo = Breaking(0.9f, _sack),
                boxExplo = Breaking(1, _wood, _wood.Shade(1.2f)),
                barrelExplo = new(() => HitTemplates.Blast(Effects.Explosion(1.8f), seconds: 2.5f, power: 100000)),
            },
        },
        new Node("EffectManager") { new EffectManager { teleporter_transfercomplete = new(Arrival) } },
        MarkTemplates.Tracks(),
        MarkTemplates.Footprints(),
        new Node("RocketVisualController")
        {
            new RocketVisualController { FlareLevels = Paints(_flares), SmokeLevels = Paints(_smokes) },
        },
    };

    internal static Template Breaking(float size, params Color[] colors) => new(() =>
    {
        var splinters = Effects.Splinters(size, colors);
        splinters.Add(new Speaker { Sound = Library.Find<Sound>("SOUNDS/Break"), Reach = 110, Volume = 0.7f, AutoPlay = true });
        return HitTemplates.WithBlast(splinters, seconds: 1.5f, power: 4000);
    });

    /// <summary>Builds a column of light, which shows where a vehicle appears after teleporting.</summary>
    public static Node Arrival() => new("Arrival")
    {
        new Node("Rising", turn: new(-90, 0, 0))
        {
            new Emitter
            {
                Shape = ParticleForm.Spark, Burst = 40, Lifetime = 1.2f,
                StartSpeed = 7, Spread = 8,
                StartRadius = 2.5f, StartSize = 0.07f,
                StartColor = 0x9FE8FF, EndColor = ((Color)0x4F8AFF).Fade(0),
            },
            new Emitter
            {
                Shape = ParticleForm.Glow, Burst = 1, Lifetime = 1,
                StartSize = 4,
                StartColor = ((Color)0x6FC4FF).Fade(0.7f), EndColor = ((Color)0x4F8AFF).Fade(0),
            },
        },
        new Speaker { Sound = Library.Find<Sound>("SOUNDS/Arrive"), Reach = 140, Volume = 0.8f, AutoPlay = true },
    };

    private static ImmutableArray<Material> Paints(ImmutableArray<Color> colors) =>
        [.. colors.Select(static color => new Material(MaterialKind.Solid, color))];
}
