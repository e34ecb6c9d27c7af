namespace Fenwaith.Content;

/// <summary>Adds the nodes to a map that battles need, such as starting positions, flags and bases.</summary>
internal sealed class BattlePositionsBuilder(BattlePositions positions, Terrain terrain, MapSymmetry symmetry)
{
    private const int FrontRowCount = 4, BackRowCount = 3;
    // Metres between neighbouring starting positions, and between the two rows.
    private const float StartSpacing = 11;

    public void AddToMap(Node map)
    {
        AddStartPositions(map);
        map.Add(FlagsAndBases.Build(GetPoints(positions.Flags), GetPoints(positions.Bases)));
        AddBotManager(map);
        foreach (var pad in positions.TeleportPads) AddTeleportPad(map, terrain.GetPoint(pad));
    }

    private void AddStartPositions(Node map)
    {
        Node[] groups = [.. positions.StartGroups.Select((startGroup, i) => BuildStartGroup($"Group{i + 1}", startGroup))];
        map.Add(new Node("StartPositions") { new StartPositions { group = groups } }.WithChildren(groups));
    }

    /// <summary>Builds the starting positions of both teams. The game finds each by its team and number.</summary>
    private Node BuildStartGroup(string name, (Vector2 TeamA, Vector2 TeamB) startGroup)
    {
        // on maps whose halves mirror each other, left and right are swapped for the second team
        var teamBRightSign = symmetry.IsRotation ? 1 : -1;
        var group = new Node(name);
        AddTeamStarts(group, "AteamPos", startGroup.TeamA, startGroup.TeamB, rightSign: 1);
        AddTeamStarts(group, "BteamPos", startGroup.TeamB, startGroup.TeamA, teamBRightSign);
        return group;
    }

    /// <summary>Adds the starting positions of a team: two rows that face the enemy.</summary>
    /// <param name="rightSign">1 to count the positions from left to right, or -1 to count them from right to left.</param>
    private void AddTeamStarts(Node group, string namePrefix, Vector2 centre, Vector2 enemyCentre, int rightSign)
    {
        var forward = Vector2.Normalize(enemyCentre - centre);
        var right = new Vector2(forward.Z, -forward.X) * rightSign;
        var heading = float.RadiansToDegrees(MathF.Atan2(forward.X, forward.Z));
        AddRow(firstNumber: 1, FrontRowCount, forwardOffset: StartSpacing / 2);
        AddRow(firstNumber: 1 + FrontRowCount, BackRowCount, forwardOffset: -StartSpacing / 2);

        void AddRow(int firstNumber, int count, float forwardOffset)
        {
            for (var i = 0; i < count; i++)
            {
                var rightOffset = (i - (count - 1) / 2f) * StartSpacing;
                var position = terrain.GetPoint(centre + right * rightOffset + forward * forwardOffset);
                group.Add(new Node($"{namePrefix}{firstNumber + i}", position: position, rotation: new(0, heading, 0)));
            }
        }
    }

    private void AddBotManager(Node map)
    {
        var botsNode = new Node("AIManager") { new AIManager() };
        foreach (var checkpoint in positions.Checkpoints)
            botsNode.Add(new Node("Checkpoint", position: terrain.GetPoint(checkpoint)) { new AICheckpoint() });
        map.Add(botsNode);
    }

    private void AddTeleportPad(Node map, Vector3 position)
    {
        var pad = TeleportPad.Build(positions.PadColor);
        pad.Place(position, Rotations.FromTo(Vector3.UnitY, terrain.NormalAt(position)));
        map.Add(pad);
    }

    private (Vector3, Vector3)? GetPoints((Vector2 TeamA, Vector2 TeamB)? positions) =>
        positions is { } pair ? (terrain.GetPoint(pair.TeamA), terrain.GetPoint(pair.TeamB)) : null;
}
