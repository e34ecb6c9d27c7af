namespace Fenwaith.Engine;

/// <summary>All live components that can be drawn.</summary>
internal static class Drawing
{
    public static readonly List<Model> Models = [];
    public static readonly List<Light> Lights = [];
    public static readonly List<GroundShade> Shades = [];
    public static readonly List<Emitter> Emitters = [];
    public static readonly List<Motions> Moving = [];

    /// <summary>Advances animations and particles by one frame.</summary>
    public static void Advance()
    {
        for (var i = 0; i < Moving.Count; i++) // an animation may switch nodes off
        {
            var motions = Moving[i];
            try { motions.Advance(Clock.Delta); }
            catch (Exception error) { Log.Exception(error, motions); }
        }
        foreach (var emitter in Emitters) emitter.Advance(Clock.Delta);
    }

    public static void Fill(Stage stage)
    {
        stage.Cameras.AddRange(Camera.Live);
        BackToFront.Sort(stage.Cameras, static camera => camera.Order);
        stage.Models.AddRange(Models);
        stage.Lights.AddRange(Lights);
        stage.Shades.AddRange(Shades);
        foreach (var emitter in Emitters)
            if (!emitter.IsOnScreen) stage.Emitters.Add(emitter);
    }

    public static void Reset()
    {
        Models.Clear();
        Lights.Clear();
        Shades.Clear();
        Emitters.Clear();
        Emitter.Reset();
        Moving.Clear();
        Camera.Reset();
        CameraPaths.Reset();
        Atmosphere.Now = new Atmosphere();
    }
}
