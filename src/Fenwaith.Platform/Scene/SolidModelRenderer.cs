namespace Fenwaith.Platform;

/// <summary>Draws solid models, such as vehicles and houses. Some of them are partly or entirely see-through.</summary>
/// <remarks>
/// A house that hides the player's vehicle gets a see-through hole there; see <see cref="SeeThroughHoles"/>.
/// Models that are just appearing or disappearing are see-through as a whole.
/// </remarks>
internal sealed class SolidModelRenderer(Shaders shaders, MeshDrawer meshDrawer)
{
    private readonly JointMatrices _jointMatrices = new();
    private readonly SeeThroughHoles _holes = new(shaders);
    private readonly List<VisibleModel> _modelsWithHoles = [];

    /// <summary>Draws the opaque parts of solid models. Inside the holes, nothing is drawn yet.</summary>
    public void Draw(List<VisibleModel> models, Camera camera, in View view, Atmosphere atmosphere)
    {
        _holes.Update(camera, view);
        _modelsWithHoles.Clear();
        foreach (var visibleModel in models)
        {
            if (_holes.MayAffect(visibleModel))
            {
                _modelsWithHoles.Add(visibleModel);
                DrawModel(visibleModel, shaders.StaticWithHoles, shaders.MovableWithHoles, atmosphere);
                continue;
            }
            var showsGrain = atmosphere.HasGrain && visibleModel.Distance < Shaders.GrainReach;
            var staticProgram = showsGrain ? shaders.StaticNear : shaders.StaticFar;
            DrawModel(visibleModel, staticProgram, shaders.Movable, atmosphere);
        }
    }

    /// <summary>Draws see-through surfaces in the holes, once everything behind them is drawn.</summary>
    public void DrawInsideHoles(Atmosphere atmosphere)
    {
        if (_modelsWithHoles.Count == 0) return;
        RenderState.BeginBlending(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
        foreach (var visibleModel in _modelsWithHoles)
            DrawModel(visibleModel, shaders.StaticInsideHoles, shaders.MovableInsideHoles, atmosphere);
    }

    /// <summary>Draws models that are see-through as a whole. Depth comes first, so that only fronts show.</summary>
    public void DrawSeeThrough(List<VisibleModel> models, Atmosphere atmosphere)
    {
        if (models.Count == 0) return;

        RenderState.BeginSolid();
        RenderState.SetColorWriting(isEnabled: false);
        foreach (var visibleModel in models) DrawMovable(visibleModel, shaders.Movable, atmosphere);
        RenderState.SetColorWriting(isEnabled: true);

        RenderState.BeginBlending(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
        foreach (var visibleModel in models)
        {
            shaders.Movable.Use();
            shaders.Movable.Set("uOpacity", visibleModel.Model.Opacity);
            DrawMovable(visibleModel, shaders.Movable, atmosphere);
        }
        // For solid models, this isn't the opacity, but how much darker a shadow can make them. See ShadowRenderer.
        shaders.Movable.Set("uOpacity", 0);
    }

    private void DrawModel(
        in VisibleModel visibleModel, ShaderProgram staticProgram, ShaderProgram movableProgram, Atmosphere atmosphere)
    {
        if (!IsStatic(visibleModel))
        {
            DrawMovable(visibleModel, movableProgram, atmosphere);
            return;
        }
        staticProgram.Use();
        DrawMesh(visibleModel, staticProgram, atmosphere);
    }

    /// <summary>Whether a model never changes. Its vertices are in world coordinates then.</summary>
    private static bool IsStatic(in VisibleModel visibleModel)
    {
        var model = visibleModel.Model;
        var canBurn = visibleModel.Material.HasSlot("_Burnt");
        return model is { Joints: null, Opacity: >= 1 } && model.Node.Matrix.IsIdentity && !canBurn;
    }

    private void DrawMovable(in VisibleModel visibleModel, ShaderProgram program, Atmosphere atmosphere)
    {
        var material = visibleModel.Material;
        program.Use();
        program.Set("uJoints", _jointMatrices.Get(visibleModel.Model));
        program.Set("uTint", new Vector4(material.Color.R, material.Color.G, material.Color.B, 1));
        program.Set("uBurnt", material.GetNumber("_Burnt"));
        program.Set("uRim", atmosphere.RimLightPower);
        DrawMesh(visibleModel, program, atmosphere);
    }

    private void DrawMesh(in VisibleModel visibleModel, ShaderProgram program, Atmosphere atmosphere)
    {
        var fogFactor = visibleModel.Material.GetNumber("_Haze", defaultValue: 1); // distant backdrops have their own
        if (fogFactor != 1) program.Set("uFog", fogFactor / atmosphere.FogReach);
        meshDrawer.Draw(visibleModel.Mesh);
        if (fogFactor != 1) program.Set("uFog", 1 / atmosphere.FogReach);
    }
}
