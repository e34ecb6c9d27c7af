/*
 * Adds a rocket launcher whose proportions follow from the number of tubes in Armament.
 * AddLauncher works out the size of a tube's cell, then the box and the mount, and places one box
 * in the middle or two mirrored ones. AddLauncherBox builds a box around its own centre, with the
 * openings towards positive Z, from sections made by AddCasing and tubes made by AddTube. The
 * shapes take the current paint of _mesh, so paint has to be chosen before each group of them.
 */
namespace Fenwaith.Content;

public sealed partial class VehicleBuilder
{
    /// <summary>
    /// Adds the vehicle's own rocket boxes on a swivel mount. Each stage is longer and adds a large part: plates on the sides, a hood with
    /// a magazine behind it, and a golden collar with a sight.
    /// </summary>
    private void AddLauncher(int stage)
    {
        const float pitch = 0.16f;
        var armament = Armament;
        // All columns together may take up 1.7 and the rows 1.3, and a cell is at most 0.46. Two
        // boxes with 3 columns and 4 rows get min(0.46, 1.7 / 6, 1.3 / 4), about 0.28.
        var cellSize = MathF.Min(0.46f, MathF.Min(1.7f / (armament.ColumnCount * armament.BoxCount), 1.3f / armament.RowCount));
        var boxSize = new Vector3(armament.ColumnCount * cellSize + 0.14f, armament.RowCount * cellSize + 0.14f, 1.3f + 0.1f * stage);
        // The axle height leaves 0.5 below a level box. Two boxes have their inner sides at 0.2
        // from the middle, which leaves room for the post, whose half width is 0.18.
        var (axleHeight, boxOffset) = (boxSize.Y / 2 + 0.5f, armament.BoxCount == 2 ? boxSize.X / 2 + 0.2f : 0);

        // A wide single box needs a larger base, because its brackets stand outside it, up to 0.24
        // from its side.
        AddBasePlate(armament.BoxCount == 2 ? 0.74f : MathF.Max(0.74f, boxSize.X / 2 + 0.3f));
        _mesh.AddLathe(default, Vector3.UnitY, 12, new Vector2(0.18f, 0.5f), new(0.3f, 0.42f));
        if (armament.BoxCount == 2)
        {
            // At the last stage the post rises 0.14 above the top of a level box, so that the
            // sensor on it can look over the boxes.
            var (postBottom, postTop) = (0.2f, axleHeight + (stage == UpgradableItem.StageCount ? boxSize.Y / 2 + 0.14f : 0.4f));
            _mesh.AddBox(new(0, (postBottom + postTop) / 2, 0), new(0.36f, postTop - postBottom, 0.5f), 0.05f, 0.9f);
            if (stage == UpgradableItem.StageCount) AddRoofSensor(new(0, postTop, 0), 0.3f);
        }
        else _mesh.WithMirroredCopy(() => AddBracket(boxSize.X / 2 + 0.08f, axleHeight, stage));
        // The boxes turn about the axle, which raises their front by about 9 degrees. The post and
        // the brackets are added outside this transform and stay upright.
        _mesh.WithTransform(Matrix4x4.CreateRotationX(-pitch) * Matrix4x4.CreateTranslation(0, axleHeight, 0), () =>
        {
            if (armament.BoxCount == 1) AddBox();
            else _mesh.WithMirroredCopy(() => _mesh.WithTransform(Matrix4x4.CreateTranslation(boxOffset, 0, 0), AddBox));
        });

        void AddBox() => AddLauncherBox(boxSize, cellSize, stage);
    }

    /// <summary>Adds a bracket that holds a single rocket box at its side.</summary>
    private void AddBracket(float x, float axleHeight, int stage)
    {
        UseSecondaryPaint();
        _mesh.AddPlate(x, x + 0.16f, 0.03f,
            new(0.36f, 0.16f), new(0.16f, axleHeight + 0.12f), new(-0.16f, axleHeight + 0.12f), new(-0.36f, 0.16f));
        AddKnuckle(new(x + 0.02f, axleHeight, 0), 0.13f, 0.4f, stage >= 2 ? _paints.Accent : null);
    }

    private void AddLauncherBox(Vector3 boxSize, float cellSize, int stage)
    {
        var (armament, halfLength) = (Armament, boxSize.Z / 2);
        UseMainPaint();
        AddCasing(boxSize, -halfLength, halfLength - 0.14f, 0);
        UseSecondaryPaint(); // the frame around the openings of the tubes
        AddCasing(boxSize, halfLength - 0.14f, halfLength, 0.03f);
        _mesh.UsePaint(_paints.Accent);
        // The margin of 0.02 lifts this band off the main casing that it surrounds.
        AddCasing(boxSize, halfLength - 0.4f, halfLength - 0.25f, 0.02f);
        if (stage >= 2)
        {
            UsePaint(_paints.Light);
            // The tip ends 0.5 behind the front, just short of the coloured band that starts at
            // 0.4.
            var (rearZ, tipZ, halfHeight) = (-halfLength + 0.1f, halfLength - 0.5f, boxSize.Y * 0.3f);
            _mesh.WithMirroredCopy(() => _mesh.AddPlate(boxSize.X / 2 - 0.02f, boxSize.X / 2 + 0.07f, 0.02f,
                new(rearZ, -halfHeight), new(rearZ, halfHeight), new(tipZ - 0.16f, halfHeight), new(tipZ, 0),
                new(tipZ - 0.16f, -halfHeight)));
        }
        if (stage >= 3)
        {
            UseSecondaryPaint();
            AddCasing(boxSize with { X = boxSize.X * 0.8f, Y = boxSize.Y * 0.7f }, -halfLength - 0.26f, -halfLength, 0);
            UsePaint(_paints.Light);
            _mesh.AddBox(new(0, boxSize.Y / 2 + 0.06f, halfLength - 0.02f), new(boxSize.X * 0.86f, 0.12f, 0.62f), 0.03f);
        }
        if (stage == UpgradableItem.StageCount)
        {
            _mesh.UsePaint(VehiclePaints.Gold);
            // The collar covers the joint between casing and frame, which is 0.14 behind the
            // front. Its margin is larger than the frame's 0.03, so it stays visible on both.
            AddCasing(boxSize, halfLength - 0.16f, halfLength - 0.06f, 0.07f);
        }
        // From stage 3 the exhausts move to the back of the magazine. They are drawn together by
        // 0.7, the smaller of its two scales, to stay within its smaller face.
        var (exhaustZ, exhaustScale) = stage >= 3 ? (-halfLength - 0.26f, 0.7f) : (-halfLength, 1);
        for (var i = 0; i < armament.ColumnCount * armament.RowCount; i++)
        {
            var tubePosition = new Vector3(GetTubeCell(i) * cellSize, halfLength);
            // A radius of 0.42 cells leaves 0.16 cells between neighbouring tubes.
            AddTube(tubePosition, cellSize * 0.42f, stage);
            _mesh.UsePaint(VehiclePaints.GapColor); // exhaust openings at the back
            _mesh.AddLathe(new(tubePosition.X * exhaustScale, tubePosition.Y * exhaustScale, exhaustZ), -Vector3.UnitZ, 6,
                static _ => VehiclePaints.Gunmetal.Shade(1.3f),
                new(0, cellSize * 0.2f), new(0.1f, cellSize * 0.3f * exhaustScale));
        }
    }

    /// <summary>Adds a section of a rocket box, in the nation's style.</summary>
    private void AddCasing(Vector3 boxSize, float startZ, float endZ, float margin)
    {
        var (width, height) = (boxSize.X / 2 + margin, boxSize.Y / 2 + margin);
        var (topCut, bottomCut) = _design.Nation switch
        {
            1 => (new Vector2(0.12f), new Vector2(0.12f)),
            2 => (new Vector2(0.16f, 0.1f), new Vector2(0.05f)),
            _ => (new Vector2(0.035f), new Vector2(0.035f)),
        };
        // Both ends have the same cross-section, so the section is a straight prism. The corner
        // cuts are fixed sizes and do not grow with the box.
        _mesh.AddHull(new(startZ, width, -height, height, topCut, bottomCut), new(endZ, width, -height, height, topCut, bottomCut));
    }

    /// <summary>Adds the opening of a tube with a rocket in it.</summary>
    private void AddTube(Vector3 position, float radius, int stage)
    {
        var rimColor = stage == UpgradableItem.StageCount ? VehiclePaints.Gold : stage >= 2 ? _paints.Light : VehiclePaints.Gunmetal;
        _mesh.UsePaint(VehiclePaints.GapColor);
        _mesh.AddLathe(position, Vector3.UnitZ, 8, ring => ring == 0 ? VehiclePaints.Gunmetal : ring == 1 ? rimColor : null,
            new(0, radius), new(0.05f, radius), new(0.05f, radius * 0.76f), new(0.01f, radius * 0.76f));
        _mesh.UsePaint(stage >= 3 ? _paints.Accent : _paints.Light);
        // The tip reaches 0.1 at stage 1 and 0.04 more with each stage, so it always sticks out
        // past the rim at 0.05.
        _mesh.AddLathe(position, Vector3.UnitZ, 6,
            new Vector2(0.01f, radius * 0.56f), new(0.02f + 0.02f * stage, radius * 0.5f), new(0.06f + 0.04f * stage, 0));
    }
}
