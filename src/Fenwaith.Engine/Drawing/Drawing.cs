namespace Fenwaith.Engine;

/// <summary>All that is live and can be seen.</summary>
internal static class Drawing
{
    public static readonly List<Model> Models = [];
    public static readonly List<Light> Lights = [];
    public static readonly List<GroundShade> Shades = [];
    public static readonly List<Emitter> Emitters = [];

    /// <summary>Moves motions and particles on by a frame.</summary>
    public static void Advance() { }

    public static void Fill(Stage stage)
    {
        stage.Cameras.AddRange(Camera.Live);
        stage.Cameras.Sort(static (a, b) => a.Order.CompareTo(b.Order));
        stage.Models.AddRange(Models);
        stage.Lights.AddRange(Lights);
        stage.Shades.AddRange(Shades);
        stage.Emitters.AddRange(Emitters);
    }

    public static void Reset()
    {
        Models.Clear();
        Lights.Clear();
        Shades.Clear();
        Emitters.Clear();
        Camera.Reset();
        Atmosphere.Now = new Atmosphere();
    }
}
