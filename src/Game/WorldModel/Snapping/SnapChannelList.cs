using Engine.Objects;
using Game.App.Storing;

namespace Game.WorldModel.Snapping;

/// <summary>The names of all channels, for those who write content.</summary>
public sealed class SnapChannelList : Asset
{
    [Setup] public SnapChannelListData[] dataArray = [];

    public void UpdateSnapChannels(string json) => SerDes.DeserializeFileContentsOverwrite(json, this, SerDes.EncodingType.JSON);
}
