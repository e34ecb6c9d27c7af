namespace Fenwaith.Content;

/// <summary>Builds the managers of battle effects, with the templates that they spawn.</summary>
public static class BattleEffects
{
    private static readonly Color _strawColor = 0xE2BE6A, _woodColor = 0x9C7448, _sackColor = 0xB9A27C;

    // Better rockets burn hotter and leave paler smoke.
    private static readonly ImmutableArray<Color> _flareColors = [0xFFB050, 0xFFD070, 0xFFE8A8, 0xFFF6E0];
    private static readonly ImmutableArray<Color> _smokeColors = [0xD2CBC2, 0xE0DBD4, 0xEEEAE5, 0xFCFBF9];

    public static Node BuildManagers() => new("Managers")
    {
        new Node("ExploManager")
        {
            new ExplosionManager
            {
                VehicleExplosion = new(() => HitTemplates.AddExplosion(Explosions.Create(size: 2.8f), seconds: 3, power: 200000)),
                HaystackSplinters = CreateBreakingTemplate(size: 1.2f, _strawColor, _strawColor.Shade(0.8f)),
                FenceSplinters = CreateBreakingTemplate(size: 0.8f, _woodColor),
                PlankSplinters = CreateBreakingTemplate(size: 0.8f, _woodColor),
                SandbagSplinters = CreateBreakingTemplate(size: 0.9f, _sackColor),
                BoxSplinters = CreateBreakingTemplate(size: 1, _woodColor, _woodColor.Shade(1.2f)),
                BarrelExplosion = new(() => HitTemplates.AddExplosion(Explosions.Create(size: 1.8f), seconds: 2.5f, power: 100000)),
            },
        },
        new Node("EffectManager") { new EffectManager { ArrivalEffect = new(VehicleEffects.CreateArrival) } },
        GroundMarkTemplates.BuildTracks(),
        GroundMarkTemplates.BuildFootprints(),
        new Node("RocketVisualController")
        {
            new RocketVisualController { FlareLevels = CreateMaterials(_flareColors), SmokeLevels = CreateMaterials(_smokeColors) },
        },
    };

    /// <summary>Builds the node that plays a sound at a point of the map. It is pooled, so it starts switched off.</summary>
    [Resource(GameAudioManager.PlayAudioClipTemplatePath)]
    internal static Node BuildClipPlayer() => new("PlayAudioClip", isOn: false) { new Speaker { Reach = 180 }, new PlayAudioClip() };

    internal static Template CreateBreakingTemplate(float size, params Color[] colors) => new(() =>
    {
        var splinters = Explosions.CreateSplinters(size, colors);
        splinters.Add(new Speaker { Sound = Library.Find<Sound>("SOUNDS/Break"), Reach = 110, Volume = 0.7f, AutoPlay = true });
        return HitTemplates.AddBlastForce(splinters, seconds: 1.5f, power: 4000);
    });

    private static ImmutableArray<Material> CreateMaterials(ImmutableArray<Color> colors) =>
        [.. colors.Select(static color => new Material(MaterialKind.Solid, color))];
}
