namespace Fenwaith.Engine;

/// <summary>Lists of all live components that are drawn or animated, by type.</summary>
internal static class Drawables
{
    public static readonly List<Camera> Cameras = [];
    public static readonly List<Model> Models = [];
    public static readonly List<Light> Lights = [];
    public static readonly List<BlobShadow> BlobShadows = [];
    public static readonly List<Emitter> Emitters = [];
    public static readonly List<Animator> Animators = [];

    public static void Advance()
    {
        for (var i = 0; i < Animators.Count; i++) // not foreach, because an animation may disable nodes, which changes the list
        {
            var animator = Animators[i];
            try { animator.Advance(Clock.Delta); }
            catch (Exception error) { Log.Exception(error, animator); }
        }
        foreach (var emitter in Emitters) emitter.Advance(Clock.Delta);
    }

    public static void AddToStage(Stage stage)
    {
        stage.Cameras.AddRange(Cameras);
        StableSorter.Sort(stage.Cameras, static camera => camera.DrawingOrder);
        stage.Models.AddRange(Models);
        stage.Lights.AddRange(Lights);
        stage.BlobShadows.AddRange(BlobShadows);
        foreach (var emitter in Emitters)
            if (!emitter.IsOnScreen) stage.Emitters.Add(emitter);
    }

    public static void Reset()
    {
        Cameras.Clear();
        Models.Clear();
        Lights.Clear();
        BlobShadows.Clear();
        Emitters.Clear();
        Emitter.Reset();
        Animators.Clear();
        CameraPaths.Reset();
        Atmosphere.Current = new Atmosphere();
    }
}
