using Engine.Objects;
using Game.App.Storing;

namespace Game.WorldModel.Snapping;

/// <summary>The catalogue of channel names that is kept beside the channels, for those who write content.</summary>
public sealed class SnapChannelList : Asset
{
    [Setup] public SnapChannelListData[] dataArray = [];

    public void UpdateSnapChannels(string json) => SerDes.DeserializeFileContentsOverwrite(json, this, SerDes.EncodingType.JSON);
}
