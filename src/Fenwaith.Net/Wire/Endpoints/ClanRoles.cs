namespace Fenwaith.Net;

/// <summary>The numbers with which requests and replies identify the ranks of clan members.</summary>
public static class ClanRoles
{
    public const int Soldier = 1, General = 2, Commander = 3, Recruiter = 4;
    public const int MaxMembers = 50;

    /// <summary>The maximum number of members with this rank in a clan.</summary>
    public static int GetMaxMembers(int role) => role switch
    {
        Soldier => MaxMembers,
        General => 1,
        Commander => 5,
        Recruiter => 3,
        _ => 0,
    };
}
