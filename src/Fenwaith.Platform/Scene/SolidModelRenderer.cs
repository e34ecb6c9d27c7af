namespace Fenwaith.Platform;

/// <summary>Draws solid models, and those that are see-through: as a whole, or in "holes" where they'd hide something important.</summary>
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
            DrawModel(visibleModel, showsGrain ? shaders.StaticNear : shaders.StaticFar, shaders.Movable, atmosphere);
        }
    }

    /// <summary>Draws the see-through surfaces in the holes of the last <see cref="Draw"/>, once everything behind them is drawn.</summary>
    public void DrawInsideHoles(Atmosphere atmosphere)
    {
        if (_modelsWithHoles.Count == 0) return;
        RenderState.BeginBlending(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
        foreach (var visibleModel in _modelsWithHoles)
            DrawModel(visibleModel, shaders.StaticInsideHoles, shaders.MovableInsideHoles, atmosphere);
    }

    /// <summary>Draws models that are see-through as a whole. Their depth is drawn first, so that only their front is visible.</summary>
    public void DrawSeeThrough(List<VisibleModel> models, Atmosphere atmosphere)
    {
        if (models.Count == 0) return;
        RenderState.BeginSolid();
        RenderState.SetColorWriting(false);
        foreach (var visibleModel in models) DrawModel(visibleModel, shaders.StaticNear, shaders.Movable, atmosphere);
        RenderState.SetColorWriting(true);
        RenderState.BeginBlending(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
        foreach (var visibleModel in models)
        {
            shaders.Movable.Use();
            shaders.Movable.Set("uOpacity", visibleModel.Model.Opacity);
            DrawModel(visibleModel, shaders.StaticNear, shaders.Movable, atmosphere);
        }
        // Back to the value for solid models. It isn't 1, because they store it in the alpha channel, where 0 means "no shadow here".
        shaders.Movable.Set("uOpacity", 0);
    }

    /// <param name="staticProgram">Shader for models that never change, whose vertices are in world coordinates.</param>
    /// <param name="skinnedProgram">Shader for all other models.</param>
    private void DrawModel(in VisibleModel visibleModel, ShaderProgram staticProgram, ShaderProgram skinnedProgram, Atmosphere atmosphere)
    {
        var (model, mesh, material, _) = visibleModel;
        var canBurn = material.HasSlot("_Burnt");
        var isStatic = model is { Joints: null, Opacity: >= 1 } && model.Node.Matrix.IsIdentity && !canBurn;
        var program = isStatic ? staticProgram : skinnedProgram;
        program.Use();
        if (!isStatic)
        {
            program.Set("uJoints", _jointMatrices.Get(model));
            program.Set("uTint", new Vector4(material.Color.R, material.Color.G, material.Color.B, 1));
            program.Set("uBurnt", material.GetNumber("_Burnt"));
            program.Set("uRim", atmosphere.RimLightPower);
        }
        var fogFactor = material.GetNumber("_Haze", defaultValue: 1);
        if (fogFactor != 1) program.Set("uFog", fogFactor / atmosphere.FogReach);
        meshDrawer.Draw(mesh);
        if (fogFactor != 1) program.Set("uFog", 1 / atmosphere.FogReach);
    }
}
