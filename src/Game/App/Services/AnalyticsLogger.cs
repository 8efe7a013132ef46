using Engine;
using Engine.Objects;

namespace Game.App.Services;

/// <summary>Sends the game's analytics events.</summary>
public static class AnalyticsLogger
{
    /// <summary>Sends an event. Events are dropped until the services are initialised.</summary>
    public static void LogEvent(string eventName, params IReadOnlyList<Parameter> parameters)
    {
        if (!PlatformServicesInit.HasInitialized) return;
        try
        {
            ExternalServices.Analytics.LogEvent(
                eventName, [.. parameters.Select(static parameter => KeyValuePair.Create(parameter.ParamName, parameter.Value))]);
        }
        catch (Exception failure) { Log.Warning($"Analytics: {eventName}: {failure.Message}"); }
    }

    /// <summary>A parameter of an event: a text, an integer or a floating-point number.</summary>
    public sealed class Parameter
    {
        [Setup] private Type paramType;
        [Setup] private string paramName = "";
        [Setup] private string textValue = "";
        [Setup] private int intValue;
        [Setup] private float floatValue;

        public Parameter(string name, string value)
        {
            paramType = Type.Text;
            paramName = name;
            textValue = value;
        }

        public Parameter(string name, int value)
        {
            paramType = Type.Int;
            paramName = name;
            intValue = value;
        }

        public Parameter(string name, float value)
        {
            paramType = Type.Float;
            paramName = name;
            floatValue = value;
        }

        private Parameter() { }

        public enum Type { Text, Int, Float }

        public Type ParamType => paramType;
        public string ParamName => paramName;
        public string TextValue => textValue;
        public int IntValue => intValue;
        public float FloatValue => floatValue;

        /// <summary>The value in the type that the analytics service expects.</summary>
        internal object Value => paramType switch { Type.Int => (long)intValue, Type.Float => (double)floatValue, _ => textValue };
    }
}
