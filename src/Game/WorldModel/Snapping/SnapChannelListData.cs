using System.Text.Json.Serialization;
using Engine.Objects;

namespace Game.WorldModel.Snapping;

/// <summary>One name in the list of channels.</summary>
public sealed class SnapChannelListData
{
    [Setup, JsonInclude] private string name = "";

    public string Name => name;
}
